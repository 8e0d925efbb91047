using Tovan.StateSync;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>Which of the things that can be smashed for gold are gone.</summary>
public sealed class NeutralData : BaseObject<NeutralData, GameData>
{
    public bool[]? States { get; private set; }

    /// <summary>The index of the one that changed.</summary>
    public Action<int>? OnNeutralChange { get; set; }

    public void Update(IReadOnlyList<bool> neutralState)
    {
        if (States?.Length != neutralState.Count)
        {
            States = [.. neutralState];
            return;
        }

        for (int i = 0; i < States.Length; i++)
        {
            if (States[i] != neutralState[i])
            {
                States[i] = neutralState[i];
                OnNeutralChange?.Invoke(i);
            }
        }
    }
}
