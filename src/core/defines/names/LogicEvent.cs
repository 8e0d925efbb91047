using Tovan.Core;

namespace Tovan.Vantorra.LogicDefines.Consts;

/// <summary>Named events between modules that belong to no screen.</summary>
public static class LogicEvent
{
    [Carries("long milliseconds")] public const string PingTimeUpdate = nameof(PingTimeUpdate);
    [Carries("int uid, bool gained")] public const string GainAiControl = nameof(GainAiControl);
    [Carries("string scene")] public const string GuideSceneLoaded = nameof(GuideSceneLoaded);
    [Carries("int lodBias, int lodFixed")] public const string SelfCarLODChange = nameof(SelfCarLODChange);
    [Carries("int lodBias, int lodMaxed")] public const string OtherCarLODChange = nameof(OtherCarLODChange);
}
