using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A match is found: five seconds to sit up straight.</summary>
public partial class MatchingSuccessPanel
{
    private const int SecondsToStart = 5;

    protected override void Start() => Count().Forget();

    private async GameTask Count()
    {
        for (int left = SecondsToStart; left > 0; left--)
        {
            TxtCount.Value = Texts.Of("MatchingSuccessPanel.cs_1", left);
            await GameTask.Delay(1, DestroyToken);
        }

        Close();
    }
}
