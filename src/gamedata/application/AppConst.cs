namespace Tovan.Vantorra.Config;

/// <summary>The keys of the application properties.</summary>
public static class AppConst
{
    public const string AppName = "application.appname";
    public const string Market = "application.market";
    public const string PackageName = "application.packagename";
    public const string ClientCode = "application.clientcode";
    public const string ClientVersion = "application.clientversion";
    public const string BuildVersion = "application.buildversion";
    public const string IsDebug = "application.debug";
    public const string RegionCode = "application.regioncode";
    public const string HttpSignKey = "http.signkey";
    public const string HttpSignSalt = "http.signsalt";
    public const string HttpOssSecret = "http.osssecret";
    public const string WebHost = "web.host";
    public const string Community = "web.community";
    public const string UpdateKey = "update.key";
    public const string XAddress = "x.address";
    public const string XConsumerKey = "x.consumerkey";
    public const string XConsumerSecret = "x.consumersecret";
}
