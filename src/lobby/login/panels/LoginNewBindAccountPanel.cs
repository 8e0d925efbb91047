/*
 * Shows cards for the account houses and the community, and claims the community's reward once the
 * player counts as having joined. That is judged from local records: VisitCommunity opens the
 * page, counts the visit and notes the time, and OnApplicationFocusChanged measures the absence
 * when the game regains focus. CheckDicordReward runs then and at Start. If the reward can still
 * be received it is requested, Take shows what came, and the cards are redrawn from fresh data.
 */
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Sdk;
using VantorraV2.Http.PeripheralSystem.Activity;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Other houses' accounts that can be tied to this one, the players' community, and a present for each.</summary>
public partial class LoginNewBindAccountPanel
{
    private const string ScreenName = "绑定页";

    /// <summary>Who only looks in does not come back so soon.</summary>
    private const double SecondsToJoin = 5;

    private const int EnoughVisits = 3;

    private readonly List<BindAcountItem> bindAcountItems = [];

    /// <summary>When the player went to the community's page; null once he is back.</summary>
    private double? _leftAt;

    private static LoginModule Module => GamingPeripheralSystem.Instance.GetModule<LoginModule>()!;

    /// <summary>
    /// Puts the account's Uid before the key, so accounts on one device keep separate records:
    /// 42_OpenDiscordTimes for Uid 42.
    /// </summary>
    private static string Own(string key) => $"{Kernel.Inst.Account!.Uid}_{key}";

    private static int OpenDiscordTimes
    {
        get => Kernel.LocalSave.GetInt(Own("OpenDiscordTimes"));
        set => Kernel.LocalSave.SetInt(Own("OpenDiscordTimes"), value);
    }

    /// <summary>
    /// Works as a flag rather than a sum: the panel sets it to 1, and HasJoined asks whether it is
    /// above 0.
    /// </summary>
    private static int OpenDiscordTotalTimeMoreThanFiveSeconds
    {
        get => Kernel.LocalSave.GetInt(Own("OpenDiscordTotalTimeMoreThanFiveSeconds"));
        set => Kernel.LocalSave.SetInt(Own("OpenDiscordTotalTimeMoreThanFiveSeconds"), value);
    }

    /// <summary>The player has been at the community's page long or often enough.</summary>
    private static bool HasJoined => OpenDiscordTimes >= EnoughVisits || OpenDiscordTotalTimeMoreThanFiveSeconds > 0;

    /// <summary>Else nobody should be led here.</summary>
    internal static bool HasOffers => Enum.GetValues<BindAccountItemType>().Any(BindAcountItem.CanOffer);

    protected override void Initialize()
    {
        foreach (Transform card in GridLayoutGroup.Transform.CopyChildren())
        {
            // The count before the add is the card's index, so the first card becomes Discord and
            // the fifth Facebook.
            bindAcountItems.Add(new BindAcountItem(card, this, (BindAccountItemType)bindAcountItems.Count));
        }

        // Hidden cards take no column; one column remains even when nothing is offered.
        GridLayoutGroup.FixedColumns = Math.Max(1, bindAcountItems.Count(static item => item.IsOffered));
        this.Listen(CoreEvent.ApplicationFocusChanged, OnApplicationFocusChanged);
    }

    protected override void Start()
    {
        ThinkingDataImp.TrackAppViewScreen(ScreenName);
        UpdateBindAccountItems();
        CheckDicordReward();
    }

    protected override void OnEventOnBtnCloseClickAction() => Close();

    private void UpdateBindAccountItems()
    {
        // Also a callback of fetches, which may answer after the panel has closed.
        if (!DestroyToken.IsCancellationRequested)
        {
            bindAcountItems.ForEach(static item => item.Show());
        }
    }

    private void VisitCommunity()
    {
        App.OpenAddress(Config.AppConfig.Community);
        OpenDiscordTimes++;
        _leftAt = Clock.RealTime;
    }

    private void OnApplicationFocusChanged(bool focus)
    {
        // Passes over losing focus, and gaining it without a visit to the page.
        if (!focus || _leftAt is not { } leftAt)
        {
            return;
        }

        _leftAt = null;
        // An absence of exactly 5 seconds counts; a shorter one leaves just the visit, and three
        // visits are enough too.
        if (Clock.RealTime - leftAt >= SecondsToJoin)
        {
            OpenDiscordTotalTimeMoreThanFiveSeconds = 1;
        }

        CheckDicordReward();
    }

    private void CheckDicordReward()
    {
        if (Module.FetchCommunityBindRewardData is { CanReceived: true } && HasJoined)
        {
            Module.ReqReceiveCommunityBindReward(Take);
        }
    }

    private void Take(ReceiveCommunityBindRewardSc reply)
    {
        if (!reply.Ok)
        {
            return;
        }

        if (reply.Rewards.Count > 0)
        {
            Kernel.Inst.UI!.OpenPanel(PanelName.CommonRewardsShowPanel, CommonRewardsShowPanelData.Of(reply.Rewards));
        }

        Module.FetchCommunityBindReward(UpdateBindAccountItems);
    }
}
