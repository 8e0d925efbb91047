using System.Numerics;
using QaviFramework;
using Tovan.Core;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Sdk;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Seven days side by side, and what each of them brings.</summary>
public partial class SignPanel
{
    private const double SecondsBeforeDays = 0.4;
    private const double SecondsBetweenDays = 0.05;
    private const string AskPage = "系统通知询问页";
    private static readonly TimeSpan s_later = TimeSpan.FromMinutes(5);

    /// <summary>Where the hall's button is: the panel flies back into it.</summary>
    private static readonly Vector2 s_button = new(0.93f, 0.88f);

    private readonly List<SignItem> signItems = [];

    private static ActivityModule Activity => GamingPeripheralSystem.Instance.GetModule<ActivityModule>()!;

    protected override void Initialize()
    {
        foreach (Transform slot in Signs.CopyChildren())
        {
            SignItem item = QaviFactory.Instantiate<SignItem>((RectTransform)slot)!;
            item.OwnerRectTransform.FillParent();
            signItems.Add(item);
        }
    }

    protected override void OnEnable()
    {
        this.ListenWhileEnabled(NetEvent.GetGameStateSuccess, _ => Activity.ReqSignActivity(InitDays, false));
        this.ListenWhileEnabled(UIEventName.NewDay, InitDays);
        this.ListenWhileEnabled(EventName.GameCenterConnectionOpen, () => Close());
    }

    protected override void Start()
    {
        InitDays();
        Activity.ReqSignActivity(InitDays, false);
    }

    protected override void OnDestroy() => Kernel.Event.Invoke(EventName.UI_OnSignPanelCloseDestroy);

    protected override void OnEventOnBtnCloseClickAction()
    {
        OwnerRectTransform.Pivot = s_button;
        Close();
    }

    public void InitDays()
    {
        if (DestroyToken.IsCancellationRequested || Activity.signInActivityInfoModelData is not { } calendar)
        {
            return;
        }

        for (int i = 0; i < signItems.Count; i++)
        {
            signItems[i].OwnerRectTransform.SetActive(i < calendar.SignInDatas.Count);
            if (i < calendar.SignInDatas.Count)
            {
                signItems[i].Show(calendar.SignInDatas[i], i, this);
                signItems[i].PlayAnimation(SecondsBeforeDays + (i * SecondsBetweenDays));
            }
        }

        bool isArabic = UIUtils.IsCurLangArbic();
        bool mustWait = !Activity.CheckHaveSignReward();
        RefreshTime.SetActive(mustWait && !isArabic);
        RefreshTime_Arabic.SetActive(mustWait && isArabic);
        RefreshTime.Value = RefreshTime_Arabic.Value = Texts.Of("SignPanel.cs_1", DateTimeUtils.Local(Activity.NextDayMs).ToString("HH:mm", System.Globalization.CultureInfo.InvariantCulture));
    }

    /// <summary>After the first reward of all: shall the game remind the player of the next? Only where it can.</summary>
    public void GetRewardSucc()
    {
        if (!LocalNotifications.AreShown || !Activity.CheckIsFirstDaySign())
        {
            return;
        }

        Kernel.Inst.UI!.OpenPanel(PanelName.CommonConfirmSmallPanel, new CommonConfirmSmallPanelParam
        {
            Content = Texts.Of("SignPanel.cs_2"),
            ConfirmCallback = Remind,
            CancelCallback = static () => ThinkingDataImp.TrackAppClick(AskPage, "拒绝"),
        });
    }

    private static void Remind()
    {
        TimeSpan wait = TimeSpan.FromMilliseconds(Activity.NextDayMs - Activity.GetServerTimestamp());
        if (wait < TimeSpan.Zero)
        {
            return;
        }

        ThinkingDataImp.TrackAppClick(AskPage, "允许");
        wait += s_later;
        NotifyMgr.Init(new NotifyInfo { Title = "", Text = Texts.Of("SignRewardNotify_1"), Day = wait.Days, Hour = wait.Hours, Minute = wait.Minutes, Second = wait.Seconds });
    }
}
