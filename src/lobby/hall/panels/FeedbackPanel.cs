using System.Globalization;
using Qavi;
using QaviFramework;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>What went wrong? Ticks and a few words to those who can mend it.</summary>
public partial class FeedbackPanel
{
    private const string LastSent = "LastReqFeedbackTime";
    private const int LongestText = 100;
    private const double PauseSeconds = 120;
    private const int Ready = -1;

    /// <summary>What is sent for each tick, whatever language the player reads.</summary>
    private static readonly string[] s_options = ["卡顿，帧率低", "手机发热/耗电严重", "网络信号差", "操作无响应", "车辆消失", "地图场景异常", "音乐/音效异常", "结算异常", "其他"];

    private readonly SortedSet<int> selectOptions = [];
    private readonly List<TickParts> _ticks = [];
    private Text _caption = null!;
    private int? _shownSeconds;
    private long _sentTicks;
    private bool _isSending;

    /// <summary>A clock that was set back must not keep anybody waiting.</summary>
    private double SecondsLeft => (DateTime.Now.Ticks - _sentTicks) / (double)TimeSpan.TicksPerSecond is >= 0 and < PauseSeconds and var passed ? PauseSeconds - passed : 0;

    protected override void Initialize()
    {
        _caption = Text;
        _ = long.TryParse(Kernel.LocalSave.GetString(LastSent), NumberStyles.None, CultureInfo.InvariantCulture, out _sentTicks);
        bool isArabic = UIUtils.IsCurLangArbic();
        TsfArabicLangOptions.SetActive(isArabic);
        TsfOtherLangOptions.SetActive(!isArabic);
        Transform[] options = (isArabic ? TsfArabicLangOptions : TsfOtherLangOptions).Transform.CopyChildren();
        for (int i = 0; i < options.Length; i++)
        {
            int index = i;
            _ticks.Add(new TickParts(options[i]));
            _ticks[i].Toggle.Clicked.Add(() => Toggle(index));
        }

        FeedbackInput.CharacterLimit = LongestText;
        FeedbackInput.Changed.Add(text =>
        {
            ShowLength(text.Length);
            Placeholder.SetActive(text.Length == 0);
        });
        Clear();
    }

    protected override void OnUpdate(float dt)
    {
        // SPEED: the text changes once a second.
        int left = SecondsLeft is > 0 and var seconds ? (int)seconds : Ready;
        if (left != _shownSeconds)
        {
            _shownSeconds = left;
            _caption.Value = left == Ready ? Texts.Of("FeedbackPanel_5") : Texts.Of("FeedbackPanel.cs_14", left);
            BtnSubmit.SceneObject.GetOrAddComponent<UIGrayscale>().GrayScale = left == Ready ? 0 : 255;
        }
    }

    protected override void OnEventOnCloseAction() => Close();

    protected override void OnEventOnBtnSubmitClickAction()
    {
        if (selectOptions.Count == 0 && FeedbackInput.Value.Length == 0)
        {
            Tip.Show(Texts.Of("FeedbackPanel.cs_11"));
        }
        else if (SecondsLeft > 0)
        {
            Tip.Show(Texts.Of("FeedbackPanel.cs_12"));
        }
        else if (!_isSending)
        {
            _isSending = true;
            int[] options = [.. selectOptions];
            GamingPeripheralSystem.Instance.GetModule<HallModule>()!.ReqUploadFeedback([.. options.Select(static index => s_options[index])], FeedbackInput.Value, isSent => OnSent(isSent, options));
        }
    }

    private void OnSent(bool isSent, int[] options)
    {
        _isSending = false;
        if (!isSent)
        {
            return;
        }

        // What the player typed is for those who read feedback, not for those who count events.
        Kernel.Inst.GetModule<ISdk>()?.TrackEvent("GameAction", new()
        {
            ["action"] = "反馈",
            ["game_type"] = GamingPeripheralSystem.LobbyGameType,
            ["question_ids"] = options,
        });
        _sentTicks = DateTime.Now.Ticks;
        Kernel.LocalSave.SetString(LastSent, _sentTicks.ToString(CultureInfo.InvariantCulture));
        Tip.Show(Texts.Of("FeedbackPanel.cs_13"));
        if (!DestroyToken.IsCancellationRequested)
        {
            Clear();
        }
    }

    private void Clear()
    {
        selectOptions.Clear();
        FeedbackInput.Value = "";
        ShowLength(0);
        _ticks.ForEach(static tick => tick.ToogleOn.SetActive(false));
    }

    private void ShowLength(int length) => FeedbackNumLimit.Value = $"({length}/{LongestText})";

    private void Toggle(int index)
    {
        if (!selectOptions.Remove(index))
        {
            selectOptions.Add(index);
        }

        _ticks[index].ToogleOn.SetActive(selectOptions.Contains(index));
    }
}
