namespace Tovan.Vantorra.LogicDefines.Enums;

/// <summary>What the add-friend button of a player shows.</summary>
public enum AddFriendState
{
    Friend = 1,
    FullFriend = 2,
    FriendReqSending = 3,
    Self = 4,
    CanAddFriend = 5,
}
