using Tovan.Engine;
using Tovan.Vantorra.Config;

namespace Tovan.Network.Configs;

/// <summary>Which servers this build talks to: those of its region, for development or for players.</summary>
public static class ServerConfig
{
    private const string RegionList = "application/RegionInfos";

    /// <summary>The servers that the game can start by itself. An unknown region must not send players anywhere else.</summary>
    private static readonly RegionInfo s_thisMachine = new()
    {
        DevAddress = "http://127.0.0.1:25001",
        ReleaseAddress = "http://127.0.0.1:25001",
        DevGameServer = new AddressInfo { host = "127.0.0.1", port = 20300 },
        ReleaseGameServer = new AddressInfo { host = "127.0.0.1", port = 20300 },
        CDNAddress = "http://127.0.0.1:25001/content",
        BackupCDNAddress = "http://127.0.0.1:25001/content",
    };

    private static RegionInfo s_region = s_thisMachine;

    public static string HttpServer { get; set; } = s_thisMachine.DevAddress;

    public static AddressInfo GameServer { get; set; } = s_thisMachine.DevGameServer;

    /// <summary>Reads the application properties if nobody has, and chooses anew.</summary>
    public static void Init()
    {
        if (ConfigManager.Inst.App is null)
        {
            ConfigManager.Inst.Init();
        }

        string? code = AppConfig.RegionCode;
        RegionInfo? region = Array.FindLast(Assets.Load<RegionInfos>(RegionList)?.Infos ?? [], region => region.Code == code);
        if (region is null)
        {
            Core.Core.Log.Error("There is no region {0}: the game turns to servers on this machine.", code);
        }

        s_region = region ?? s_thisMachine;
        HttpServer = AppConfig.IsDebug ? s_region.DevAddress : s_region.ReleaseAddress;
        GameServer = AppConfig.IsDebug ? s_region.DevGameServer : s_region.ReleaseGameServer;
    }

    /// <summary>The region's code; empty when there is none.</summary>
    public static string GetCurrentRegion() => s_region.Code;

    public static string GetCDNAddress(bool isBackUp) => isBackUp ? s_region.BackupCDNAddress : s_region.CDNAddress;
}
