/*
 * Starts the attribution service with this game's key and hands its answer to whoever waits for
 * it. Init passes onConversionDataSuccess as the callback, which parses the JSON and then calls
 * the handlers collected in _waiting. Once the data is there, new subscribers are called straight
 * from add and are not stored.
 */
using System.Text.Json;
using Tovan.Engine;

namespace Tovan.Vantorra.Sdk;

/// <summary>Wakes the attribution service and keeps what it finds out about this install.</summary>
public sealed class AttributionEntry
{
    private Action? _waiting;

    /// <summary>Runs at once when the data is there already.</summary>
    public event Action onConversionDataSuccessEvent
    {
        add
        {
            if (ConversionDataDictionary is null)
            {
                _waiting += value;
            }
            else
            {
                value();
            }
        }

        remove => _waiting -= value;
    }

    /// <summary>Null until the service has answered.</summary>
    public Dictionary<string, object?>? ConversionDataDictionary { get; private set; }

    public void Init() => Attribution.Start(AnalyticsKeys.AttributionKey, onConversionDataSuccess);

    public void TrackAppStart() => AttributionImp.TrackEvent("af_app_start");

    public string GetAttributionId() => AttributionImp.GetAttributionId();

    public void onConversionDataSuccess(string json)
    {
        // The list is taken and emptied first, so a second answer does not call the same handlers
        // again.
        Action? waiting = _waiting;
        _waiting = null;
        try
        {
            ConversionDataDictionary = Json.Read<Dictionary<string, object?>>(json);
        }
        catch (JsonException error)
        {
            Log.Warning($"The conversion data makes no sense: {error.Message}");
            return;
        }

        // Runs after the dictionary is assigned, so the handlers can read it.
        waiting?.Invoke();
    }

    public void onConversionDataFail(string error) => Log.Warning("onConversionDataFail " + error);
}
