using Tovan.CoreDefines.Interfaces;

namespace Tovan.Vantorra.Config;

/// <summary>What this build is called, where it belongs and which servers it may talk to.</summary>
public sealed class AppConfig : IAppConfig
{
    private AppConfig()
    {
    }

    public static string? AppName => Values.GetString(AppConst.AppName);

    /// <summary>The store that the build is made for.</summary>
    public static string? Market => Values.GetString(AppConst.Market);

    public static string? PackageName => Values.GetString(AppConst.PackageName);

    public static string? ClientCode => Values.GetString(AppConst.ClientCode);

    /// <summary>With the version of the content behind it, once there is an asset module.</summary>
    public static string? ClientVersion
    {
        get
        {
            string? version = Values.GetString(AppConst.ClientVersion);
            return Kernel.Inst.GetModule<IAssetsManager>() is { } assets ? version + "." + assets.GetDefaultPackageVersion() : version;
        }
    }

    public static string? BuildVersion => Values.GetString(AppConst.BuildVersion);

    /// <summary>A debug build talks to the development servers and shows the debug panel.</summary>
    public static bool IsDebug => Values.GetBoolean(AppConst.IsDebug);

    public static string? RegionCode => Values.GetString(AppConst.RegionCode);

    /// <summary>Signs the requests to the web service. Never show or log it.</summary>
    public static string? HttpSignKey => Values.GetString(AppConst.HttpSignKey);

    /// <summary>Ends the text that each of those requests signs. Never show or log it either.</summary>
    public static string? HttpSignSalt => Values.GetString(AppConst.HttpSignSalt);

    /// <summary>Opens the administration's door to the object storage. Never show or log it either.</summary>
    public static string? HttpOssSecret => Values.GetString(AppConst.HttpOssSecret);

    /// <summary>Where the legal pages lie, with its scheme; empty when the region's web service has them.</summary>
    public static string WebHost => Values.GetString(AppConst.WebHost) ?? "";

    /// <summary>The page on which players join the community; empty when there is none.</summary>
    public static string Community => Values.GetString(AppConst.Community) ?? "";

    /// <summary>The public key of whoever may bring new code with an update, as base64. Empty: nobody may.</summary>
    public static string UpdateKey => Values.GetString(AppConst.UpdateKey) ?? "";

    public static string XAddress => Values.GetString(AppConst.XAddress) is { Length: > 0 } address ? address : "https://api.x.com";

    /// <summary>Both empty as long as the game has not been registered with X.</summary>
    public static string XConsumerKey => Values.GetString(AppConst.XConsumerKey) ?? "";

    /// <summary>Never show or log it.</summary>
    public static string XConsumerSecret => Values.GetString(AppConst.XConsumerSecret) ?? "";

    private static ConfigManager Values => ConfigManager.Inst;
}
