namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>How far a way to sign in has come.</summary>
public enum LoginState
{
    None = 0,

    /// <summary>A sign-in or the binding of an account is under way, up to the hall.</summary>
    Logining = 1,
    Success = 2,
}
