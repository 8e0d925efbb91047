namespace Tovan.CoreDefines.Interfaces;

/// <summary>The values of the application properties file. Read them from the class that loads the file; these stay empty.</summary>
public interface IAppConfig
{
    static string? AppName { get; }

    static string? Market { get; }

    static string? PackageName { get; }

    static string? ClientCode { get; }

    static string? ClientVersion { get; }

    static string? BuildVersion { get; }

    static bool IsDebug { get; }

    static string? RegionCode { get; }

    /// <summary>Signs the requests to the web service.</summary>
    static string? HttpSignKey { get; }
}
