/*
 * Posts events as web forms to the configured host. TrackPurchase packs a payment into JSON and
 * passes it to TrackEvent as a "pay" event; other events can go to TrackEvent directly. The caller
 * gets no result: sending runs on its own, and a failure only reaches the log.
 */
using System.Globalization;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.Sdk;

/// <summary>Tells the maker's own service what players spend, so that advertisements can be judged by what they bring.</summary>
/// <remarks>The application properties name its host and hold the secret. Without either nothing is sent.</remarks>
public static class RoasUtils
{
    internal const string HostKey = "roas.host";
    internal const string SecretKey = "roas.secret";

    private const int AppId = 134;
    private const int Port = 60001;

    /// <summary>
    /// Numbers are written in the invariant culture, so 4.99 stays "4.99" on a machine whose
    /// language uses a decimal comma.
    /// </summary>
    public static void TrackPurchase(string orderId, float amount, string currency, float earnings, string productId, float fakePrice) =>
        TrackEvent("pay", Json.Write(new Dictionary<string, string>
        {
            ["order_id"] = orderId,
            ["amount"] = amount.ToString(CultureInfo.InvariantCulture),
            ["currency"] = currency,
            ["earnings"] = earnings.ToString(CultureInfo.InvariantCulture),
            ["product_id"] = productId,
            ["fake_price"] = fakePrice.ToString(CultureInfo.InvariantCulture),
        }));

    /// <param name="eventParam">The event's properties as JSON.</param>
    public static void TrackEvent(string eventName, string eventParam)
    {
        // An empty value counts as a missing one, and the check comes before anything is gathered
        // or logged.
        if (ConfigManager.Inst.GetString(HostKey) is not { Length: > 0 } host || ConfigManager.Inst.GetString(SecretKey) is not { Length: > 0 } secret)
        {
            return;
        }

        // Milliseconds since the Unix epoch, in UTC; the form and the log line share this one
        // reading.
        long time = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();
        // Without the module or an id the field is empty, and without an account the uid is 0; the
        // event is still sent.
        string install = Kernel.Inst.GetModule<ISdk>()?.GetAttributionId() ?? "";
        int uid = Kernel.Inst.Account?.Uid ?? 0;
        WebForm form = new WebForm()
            .AddField("app_id", Text(AppId))
            .AddField("app_secret", secret)
            .AddField("event_name", eventName)
            .AddField("event_props", eventParam)
            .AddField("event_time", Text(time))
            .AddField("tdid", install)
            .AddField("device_id", "")
            .AddField("version_name", AppConfig.ClientVersion)
            .AddField("uid", Text(uid))
            .AddField("is_dev", AppConfig.IsDebug ? "1" : "0");
        // The form's secret is left out of this line; keep it so when fields are added.
        Kernel.Log.Debug(
            "roas event app_id:{0} event_name:{1} event_props:{2}  event_time:{3} tdid:{4}  version_name:{5} uid:{6}",
            AppId, eventName, eventParam, time, install, AppConfig.ClientVersion, uid);
        HttpUtils.SendPostRequest($"https://{host}:{Port}/notify/app_event", form, static (isSuccess, text) =>
        {
            if (!isSuccess)
            {
                Kernel.Log.Error("roas failed text:{0}", text);
            }
        }).Forget();
    }

    /// <summary>
    /// Takes a long so that the int ids and the millisecond time go through the same culture-free
    /// form.
    /// </summary>
    private static string Text(long number) => number.ToString(CultureInfo.InvariantCulture);
}
