using Tovan.StateSync;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.LogicDefines.Interfaces;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>Which car lies at each of the map's pack points: its level, 0 for none.</summary>
public sealed class CarPackData : BaseObject<CarPackData, GameData>
{
    private const int IndexScale = 100;

    private readonly int[] carPackLevels = new int[PointsOfMap()];

    public ObservableList<int> CarPacks { get; private set; } = null!;

    /// <summary>By point: the index under which a pack is asked for.</summary>
    public Dictionary<int, int> CarPacksDict { get; private set; } = null!;

    public static bool TryDecode(int carPack, out int index, out int level)
    {
        (index, level) = Math.DivRem(carPack, IndexScale);
        return true;
    }

    public void UpdateState(IReadOnlyList<int> states)
    {
        for (int i = 0; i < states.Count; i++)
        {
            TryDecode(states[i], out int index, out int level);

            // A server with another map may name points that are not on this one.
            if (index >= 0 && index < carPackLevels.Length)
            {
                carPackLevels[index] = level;
                CarPacksDict[index] = i;
            }
        }

        CopyExactly(CarPacks, carPackLevels);
    }

    protected override void Init()
    {
        CarPacks = new ObservableList<int>();
        CarPacksDict = [];
    }

    private static int PointsOfMap()
    {
        Core.Core core = Kernel.Inst;
        return core.GetModule<IGamePlay>() is { } game ? core.GetModule<IGameplayConfig>()?.CarPackPositions(game.GameMode)?.points?.Length ?? 0 : 0;
    }
}
