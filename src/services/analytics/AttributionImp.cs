/*
 * Turns the game's milestones into named events for the attribution service, with every value
 * already written as text. The methods that report something all end in TrackEvent, the single
 * place that calls Attribution.Track. Nothing is stored here; the install id and the customer id
 * live in the service.
 */
using System.Globalization;
using Tovan.Engine;

namespace Tovan.Vantorra.Sdk;

/// <summary>The events that campaigns are judged by. All values are text.</summary>
public static class AttributionImp
{
    public static string GetAttributionId() => Attribution.InstallId;

    public static void SetUid(string uid) => Attribution.CustomerId = uid;

    /// <summary>
    /// Without values an empty dictionary is passed on, never null.
    /// </summary>
    public static void TrackEvent(string name, Dictionary<string, string>? values = null) => Attribution.Track(name, values ?? []);

    public static void TrackLogin() => TrackEvent("af_login");

    public static void TrackRegister(string registType) => TrackEvent("af_register", new() { ["af_registration_method"] = registType });

    public static void TrackCreateRoom() => TrackEvent("CreateRoom");

    public static void TrackAdView(string adType, string currency) => TrackEvent("af_ad", new() { ["af_adrev_ad_type"] = adType, ["af_currency"] = currency });

    /// <summary>
    /// Differs from FirstPurchase only in the event name. Each call sends one event, so the caller
    /// decides which of the two a purchase is.
    /// </summary>
    public static void Purchase(float price, string currency, int productCount, string productId, string orderId, string receiptId, float realChange) =>
        TrackEvent("cake", Bought(price, currency, productCount, productId, orderId, receiptId, realChange));

    public static void FirstPurchase(float price, string currency, int productCount, string productId, string orderId, string receiptId, float realChange) =>
        TrackEvent("first_cake", Bought(price, currency, productCount, productId, orderId, receiptId, realChange));

    /// <summary>
    /// Numbers are written in the invariant culture, so 4.99 becomes "4.99" on every device; a
    /// German system would otherwise give "4,99".
    /// </summary>
    private static Dictionary<string, string> Bought(
        float price, string currency, int productCount, string productId, string orderId, string receiptId, float realChange) => new()
    {
        ["af_revenue"] = price.ToString(CultureInfo.InvariantCulture),
        ["af_currency"] = currency,
        ["af_quantity"] = productCount.ToString(CultureInfo.InvariantCulture),
        ["af_content_id"] = productId,
        ["af_order_id"] = orderId,
        ["af_receipt_id"] = receiptId,
        ["af_real_charge"] = realChange.ToString(CultureInfo.InvariantCulture),
    };
}
