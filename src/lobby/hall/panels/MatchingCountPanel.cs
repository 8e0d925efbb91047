using Tovan.Core;
using Tovan.Core.Utils;
using Tovan.Vantorra.GamingPeripheralSystem.Common;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>How long a match has been looked for, wherever in the lobby the player is.</summary>
public partial class MatchingCountPanel
{
    private int _shownSeconds = -1;

    private static GamingPeripheralSystem Lobby => GamingPeripheralSystem.Instance;

    /// <summary>In the hall the start button shows the same.</summary>
    protected override void OnUpdate(float dt)
    {
        CommonModule common = Lobby.GetModule<CommonModule>()!;
        int seconds = common.BeginMatchMs == 0 ? 0 : Math.Max(0, (int)((TimeUtil.GetServerTimestamp() - common.BeginMatchMs) / 1000));
        if (seconds != _shownSeconds)
        {
            _shownSeconds = seconds;
            TxtCountDown.Value = $"{seconds / 60:00}:{seconds % 60:00}";
        }
    }

    protected override void OnEventOnCloseAction() => Lobby.GetModule<HallModule>()!.CancelMatch(static (isCancelled, _) =>
    {
        if (isCancelled)
        {
            Core.Core.Event.Invoke(UIEventName.CancelMatchPush, 0);
        }
    });
}
