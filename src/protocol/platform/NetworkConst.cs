namespace Tovan.Vantorra.Network;

/// <summary>The fixed values of the network module.</summary>
public static class NetworkConst
{
    public const string ModuleName = "Tovan.Vantorra.Network";

    /// <summary>How often the request to join a match is sent again after a time-out.</summary>
    public const int EnterGameRetryCount = 5;
}
