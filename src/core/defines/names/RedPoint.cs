namespace Tovan.Vantorra.LogicDefines.Consts;

/// <summary>The kinds of red dots the lobby counts.</summary>
public static class RedPoint
{
    public const int Sign = 1;
    public const int FriendRequestList = 2;
}
