namespace Tovan.Vantorra.GamingPeripheralSystem;

public enum LoginState
{
    None = 0,

    /// <summary>A sign-in or the binding of an account is under way, up to the hall.</summary>
    Logining = 1,
    Success = 2,
}
