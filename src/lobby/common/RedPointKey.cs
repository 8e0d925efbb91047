namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The places where a red point can stand.</summary>
public static class RedPointKey
{
    public const string HallPanel_BtnSign = nameof(HallPanel_BtnSign);
    public const string HallPanel_BtnBindAccount = nameof(HallPanel_BtnBindAccount);
    public const string HallPanel_BtnFriend = nameof(HallPanel_BtnFriend);
    public const string HallPanel_BtnQuestion = nameof(HallPanel_BtnQuestion);
    public const string FriendPanel_BtnFriendRequest = nameof(FriendPanel_BtnFriendRequest);
}
