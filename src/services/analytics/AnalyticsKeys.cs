using Tovan.Vantorra.Config;

namespace Tovan.Vantorra.Sdk;

/// <summary>What names this game to the outside services. The values stand in the application properties; never show or log them.</summary>
internal static class AnalyticsKeys
{
    /// <summary>Debug builds count in an app of their own.</summary>
    public static string AppId => ConfigManager.Inst.GetString(AppConfig.IsDebug ? "analytics.appid.debug" : "analytics.appid.release") ?? "";

    public static string AttributionKey => ConfigManager.Inst.GetString("attribution.devkey") ?? "";
}
