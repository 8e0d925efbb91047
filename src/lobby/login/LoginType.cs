namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>By which house a player signs in. Stored between starts.</summary>
public enum LoginType
{
    None = 0,
    GooglePlay = 1,
    Twitter = 2,
    Facebook = 3,

    /// <summary>A guest.</summary>
    Tourist = 4,
    Apple = 5,

    /// <summary>A developer who names the account.</summary>
    Uid = 6,
}
