using Tovan.Core;

namespace Tovan.Vantorra.LogicDefines.Consts;

/// <summary>Named events between modules that belong to no screen.</summary>
public static class LogicEvent
{
    public static readonly GameEvent<long> PingTimeUpdate = new(); // milliseconds
    public static readonly GameEvent<int, bool> GainAiControl = new(); // uid, gained
    public static readonly GameEvent<string> GuideSceneLoaded = new(); // scene
    public static readonly GameEvent<int, int> SelfCarLODChange = new(); // lodBias, lodFixed
    public static readonly GameEvent<int, int> OtherCarLODChange = new(); // lodBias, lodMaxed
}
