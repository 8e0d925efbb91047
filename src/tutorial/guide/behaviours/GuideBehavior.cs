using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using cfg;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Tutorial;
using Vantorra.Logic.Tutorial;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>What all steps of the guide share: their row of the table, their tip, and how they tell that they are over.</summary>
public abstract partial class GuideBehavior(GuideBehaviorInfo info) : IGuideBehavior
{
    /// <summary>Seconds that he still reads after he has done it.</summary>
    protected const float LastWordSeconds = 1.2f;

    /// <summary>One execution: whatever it listens to and waits for ends with it.</summary>
    private readonly Lifetime _run = new();
    private string _said = "";

    public int SelfID => Info.Id;

    public int SuccessID => Info.SuccessID;

    public int BackID => Info.BackSavePointID;

    /// <summary>Seconds after which the guide goes on without this step: something that it waits for will never come.</summary>
    internal virtual float PatienceSeconds => 10;

    /// <summary>Without it the whole lesson has come to nothing, and the next one begins.</summary>
    internal virtual bool IsHeartOfLesson => false;

    /// <summary>What it says while it runs.</summary>
    internal bool HasWords => Info.TipText != "" && Info.TipType == GuideBehaviorTipType.Before;

    protected GuideBehaviorInfo Info { get; } = info;

    /// <summary>It goes on only when the player has done what it says: that stays before his eyes until then.</summary>
    protected virtual bool WaitsForPlayer => false;

    protected ILifetime Run => _run;

    protected CancellationToken Ended => _run.DestroyToken;

    /// <summary>None outside the valley of the lessons.</summary>
    protected static TutorialGameManager? Level => TutorialGameManager.SingletonNullable;

    public virtual void Execute()
    {
        _run.End();
        if (Info.TipType == GuideBehaviorTipType.Before)
        {
            ShowTip();
        }
    }

    public virtual void Undo()
    {
        _run.End();
        EndWords();
    }

    public virtual GameTask Skip() => GameTask.Completed;

    public virtual void OnGuideComplete()
    {
        if (Info.TipType == GuideBehaviorTipType.After)
        {
            ShowTip();
        }

        Kernel.Event.Invoke(EventName.GUIDE_BEHAVIOR_COMPLETE, SelfID);
    }

    public void OnGuideFailed()
    {
        if (Info.TipType == GuideBehaviorTipType.Fail)
        {
            ShowTip();
        }

        Kernel.Event.Invoke(EventName.GUIDE_BEHAVIOR_FAILED, SelfID);
    }

    public virtual void OnDestroy() => _run.End();

    /// <summary>Once more, for somebody who was taken away from it or does nothing.</summary>
    internal void SayAgain() => ShowTip();

    protected virtual void ShowSubtitle(string text)
    {
        if (WaitsForPlayer)
        {
            _said = text;
            Kernel.Event.Invoke(UIEventName.UI_SHOW_GUIDE_SUBTITLE_PLACED, text, PatienceSeconds, LastWordSeconds, Vector2.Zero);
        }
        else
        {
            GuideTip.ShowSubtitle(text);
        }
    }

    /// <summary>Stops listening, then tells that it is over.</summary>
    protected void Finish()
    {
        _run.End();
        EndWords();
        OnGuideComplete();
    }

    protected void Fail()
    {
        _run.End();
        EndWords();
        OnGuideFailed();
    }

    /// <summary>Without what it needs a step cannot teach anything; the guide goes on.</summary>
    protected void GoWithout(string what)
    {
        Kernel.Log.Error($"Guide {SelfID} goes on without {what}.");
        Finish();
    }

    /// <param name="text">A text's name; nothing happens without one.</param>
    protected void Say(string text)
    {
        if (text != "" && Kernel.Inst.GetModule<ITranslateManager>() is { } texts)
        {
            ShowSubtitle(texts.GetTranslation(text));
        }
    }

    protected void ShowTip()
    {
        if (Kernel.Inst.GetModule<ITranslateManager>() is not { } texts)
        {
            return;
        }

        Say(Info.TipText);
        if (Info.VoiceClips != "" && SceneObject.FindWithTag("MainCamera") is { } ears)
        {
            Kernel.Inst.GetModule<IAudioManager>()?.PlayGuideVoice(texts.GetTranslation(Info.VoiceClips), ears);
        }
    }

    private void EndWords()
    {
        if (_said != "")
        {
            Kernel.Event.Invoke(UIEventName.UI_SHOW_GUIDE_SUBTITLE_FADING, _said, LastWordSeconds, LastWordSeconds);
            _said = "";
        }
    }

    protected static RectTransform? FindUIBySpecialPath(string path) => GamingPeripheralSystem.UIUtils.FindUIBySpecialPath(path) as RectTransform;

    protected static string[] SplitByEnterOrSpace(string text) => Spaces().Replace(text, " ").Split(' ');

    protected static bool Flag(string text) => text.Equals("TRUE", StringComparison.OrdinalIgnoreCase);

    protected static float Number(string text, float otherwise = 0)
    {
        if (float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float value))
        {
            return value;
        }

        Kernel.Log.Error($"数据解析错误！({text})");
        return otherwise;
    }

    [GeneratedRegex(@"\s+")]
    private static partial Regex Spaces();
}
