using cfg;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>One run of stunts, as far as it has been told. It is shown when those before it have been.</summary>
internal sealed class CycleInfo
{
    public Queue<GoodGoodMulKey> mulQue { get; } = [];

    public bool isDone { get; set; }

    public bool exceedHistory { get; set; }

    public uint baseScore { get; set; }

    public uint FinalScore { get; set; }
}
