/*
 * Answers for INewbieGuideManager as though the guide were finished, while its steps, tips and
 * records do nothing. Callers need no special case: the returned tasks are already completed, and
 * a callback is still run. InMinimapTutorial is the only state, and no method here reads or
 * changes it.
 */
using System.Numerics;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.Entry;

/// <summary>As long as nobody leads new players through their first drive, everybody counts as somebody who has had it.</summary>
public sealed class AbsentGuide : BaseModule, INewbieGuideManager
{
    public bool IsCompletedGuide => true;

    public bool IsReceivedReward => true;

    public bool CompleteEnforceMatch => true;

    public bool InMinimapTutorial { get; set; }

    public override string GetModuleName() => "Tovan.Vantorra.NewbieGuide";

    public override void OnRegister(ICore core) => core.RegisterInterface<INewbieGuideManager, AbsentGuide>(this);

    public void InitData()
    {
    }

    public void EnterNewbieGuide()
    {
    }

    public void EnterRecord()
    {
    }

    public void ExitNewbieGuide()
    {
    }

    public void ShowRewards()
    {
    }

    public void ResetData()
    {
    }

    public void TrackCompleteStep(int step, double durationSeconds, int result)
    {
    }

    public void StartNewStep(int step)
    {
    }

    public void CompleteCurStep(int result)
    {
    }

    public void TrackResetCar(string setType, string axis, int byTip)
    {
    }

    /// <summary>
    /// An awaiting caller goes on without any click on the target.
    /// </summary>
    public GameTask ShowEnforceClick(RectTransform target, Vector4 padding, Vector2 offset, bool showCircle) => GameTask.Completed;

    public void HideEnforceClick()
    {
    }

    /// <summary>
    /// No film is played, so the callback runs inside this call, before it returns. Without that, a
    /// caller that continues from the callback would stand still. A null callback is allowed.
    /// </summary>
    public void PlayCG(string videoName, Action? callback, bool autoHide, float maxTimeSeconds) => callback?.Invoke();

    public void OnCGPlayOver(int slotIndex)
    {
    }

    public void DebugCompleteGuide()
    {
    }

    public bool NeedRemindAccelerate() => false;

    public GameTask ShowTipText(string text) => GameTask.Completed;

    public void HideTipText()
    {
    }
}
