using System.Net;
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

    private static string? s_requestOssUrl;

    public static ServerType ServerType { get; set; }

    public static string HttpServer { get; set; } = s_thisMachine.DevAddress;

    public static AddressInfo GameServer { get; set; } = s_thisMachine.DevGameServer;

    public static bool IsOnThisMachine => IPAddress.TryParse(GameServer.host, out IPAddress? address) && IPAddress.IsLoopback(address);

    /// <summary>Ends when the addresses hold: servers of this machine may have to be started first. Whoever calls one before the log-in waits for it.</summary>
    public static GameTask Readiness { get; set; } = GameTask.Completed;

    /// <summary>Why these servers keep nothing of what is played on them, in the player's language; none when they do, or when he has heard it.</summary>
    public static Func<string>? KeepsNothing { get; set; }

    /// <summary>These servers belong to another version of the game, and offer that one's own content as if it were an update.</summary>
    public static bool OffersOtherVersion { get; set; }

    /// <summary>None when the properties name a region that is not in the list.</summary>
    public static RegionInfo? CurrentRegionInfo { get; private set; }

    /// <summary>Path and query at which the administration's server grants the use of the object storage. It holds a secret: never log it.</summary>
    public static string RequestOssUrl
    {
        get => s_requestOssUrl ?? "/admin/x/oss?secret=" + AppConfig.HttpOssSecret;
        set => s_requestOssUrl = value;
    }

    private static RegionInfo[] Regions => Assets.Load<RegionInfos>(RegionList) is var list && list ? list.Infos : [];

    /// <summary>Reads the application properties if nobody has, and chooses anew.</summary>
    public static void Init()
    {
        if (ConfigManager.Inst.App is null)
        {
            ConfigManager.Inst.Init();
        }

        CurrentRegionInfo = null;
        SetRegion(AppConfig.RegionCode ?? "");
        ServerType = AppConfig.IsDebug ? ServerType.Dev : ServerType.Pro;
        HttpServer = GetHttpServerAddress();
        GameServer = GetGameServer();
    }

    /// <summary>An unknown region changes nothing. Addresses in use stay until somebody asks for the new ones.</summary>
    public static void SetRegion(string regionCode) => SetRegion(region => region.Code == regionCode);

    public static void SetRegion(ServerLocation location) => SetRegion(region => region.ServerLocation == location);

    /// <summary>The region's code; empty when there is none.</summary>
    public static string GetCurrentRegion()
    {
        if (CurrentRegionInfo is null)
        {
            Kernel.Log.Error("当前区服设置为空");
        }

        return CurrentRegionInfo?.Code ?? "";
    }

    public static string GetHttpServerAddress()
    {
        RegionInfo region = RegionFor("HttpServer");
        return ServerType == ServerType.Dev ? region.DevAddress : region.ReleaseAddress;
    }

    public static AddressInfo GetGameServer()
    {
        RegionInfo region = RegionFor("GameServer");
        return ServerType == ServerType.Dev ? region.DevGameServer : region.ReleaseGameServer;
    }

    public static string GetCDNAddress(bool isBackUp)
    {
        RegionInfo region = RegionFor("CDNAddress");
        return isBackUp ? region.BackupCDNAddress : region.CDNAddress;
    }

    /// <summary>The administration's server of any region; empty for an unknown one.</summary>
    public static string GetAdminDomain(string region) => Array.Find(Regions, known => known.Code == region)?.AdminAddress ?? "";

    private static void SetRegion(Predicate<RegionInfo> isWanted) => CurrentRegionInfo = Array.FindLast(Regions, isWanted) ?? CurrentRegionInfo;

    private static RegionInfo RegionFor(string address)
    {
        if (CurrentRegionInfo is null)
        {
            Kernel.Log.Error(address + "使用默认配置");
        }

        return CurrentRegionInfo ?? s_thisMachine;
    }
}
