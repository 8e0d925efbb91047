/*
 * Spreads each report of the game's features over the services that want it, behind the ISdk
 * interface. Registrations go to three services, sign-ins to two, and free events and user
 * properties only to ThinkingDataEntry. The module also owns the device report, which runs from
 * Initialize until Shut.
 */
using Tovan.Core;
using Tovan.CoreDefines.Consts;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.Sdk;

/// <summary>Takes the events of all features to the outside services. The services themselves were woken before any module was there.</summary>
public sealed class ModuleSdk : BaseModule, ISdk
{
    private readonly AppMetricsImp _appMetrics = new();
    private readonly FacebookImp _facebook = new();
    private readonly ThinkingDataImp_Logic _deviceMetrics = new();

    public override string GetModuleName() => ModuleNameConst.SdkModuleName;

    public override void OnRegister(ICore core) => core.RegisterInterface<ISdk, ModuleSdk>(this);

    public override GameTask<TvException?> Initialize(ICore core)
    {
        // Registers the per-frame callback and the ping listeners; Shut is what ends them again.
        _deviceMetrics.Init();
        return base.Initialize(core);
    }

    public override void Shut(ICore core) => _deviceMetrics.Release();

    public void SetUid(int uid)
    {
        // Both services get the same text, so that a player's records can be matched between them.
        string text = uid.ToString();
        ThinkingDataImp.SetUserId(text);
        AttributionImp.SetUid(text);
    }

    public void TrackRegister(string registerType)
    {
        AttributionImp.TrackRegister(registerType);
        _appMetrics.TrackRegister(registerType);
        _facebook.TrackRegister(registerType);
    }

    /// <summary>
    /// The social network is not told of sign-ins, only of new accounts.
    /// </summary>
    public void TrackLogin()
    {
        AttributionImp.TrackLogin();
        _appMetrics.TrackLogin();
    }

    public void TrackCreateRoom() => AttributionImp.TrackCreateRoom();

    public string GetAttributionId() => AttributionImp.GetAttributionId();

    public void TrackEvent(string eventName, Dictionary<string, object?> properties) => ThinkingDataEntry.Track(eventName, properties);

    public void UserSet(Dictionary<string, object?> properties) => ThinkingDataEntry.UserSet(properties);
}
