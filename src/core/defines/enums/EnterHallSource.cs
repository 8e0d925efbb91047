namespace Tovan.Vantorra.LogicDefines.Enums;

/// <summary>Where the player comes from when he enters the hall.</summary>
public enum EnterHallSource
{
    None = 0,
    Login = 1,

    /// <summary>A match, which hands over what it was; see <see cref="Consts.GameToHallParamKey"/>.</summary>
    InGame = 2,

    Other = 3,
}
