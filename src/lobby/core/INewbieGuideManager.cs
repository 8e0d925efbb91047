using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.LogicDefines.Interfaces;

/// <summary>Leads a new player through the first drive, and remembers per account how far he came.</summary>
public interface INewbieGuideManager
{
    bool IsCompletedGuide { get; }

    bool IsReceivedReward { get; }

    /// <summary>The player has started the match that follows the guide.</summary>
    bool CompleteEnforceMatch { get; }

    /// <summary>While the big map is explained it cannot be closed.</summary>
    bool InMinimapTutorial { get; set; }

    /// <summary>The lessons are being cleared away; nothing else should load before that is over.</summary>
    bool IsLeaving { get; }

    /// <summary>Reads the progress from the account's own data, which must be there already.</summary>
    void InitData();

    void EnterNewbieGuide();

    /// <summary>The same world without lessons, to record drives.</summary>
    void EnterRecord();

    void ExitNewbieGuide();

    void ShowRewards();

    void ResetData();

    void TrackCompleteStep(int step, double durationSeconds, int result);

    void StartNewStep(int step);

    void CompleteCurStep(int result);

    void TrackResetCar(string setType, string axis, int byTip);

    /// <summary>Covers everything but the target, so that only this can be pressed.</summary>
    GameTask ShowEnforceClick(RectTransform target, Vector4 padding, Vector2 offset, bool showCircle);

    void HideEnforceClick();

    void PlayCG(string videoName, Action? callback, bool autoHide, float maxTimeSeconds);

    void OnCGPlayOver(int slotIndex);

    void DebugCompleteGuide();

    bool NeedRemindAccelerate();

    GameTask ShowTipText(string text);

    void HideTipText();
}
