/*
 * Fills one calendar cell and handles its buttons. Show picks the pictures for a day, draws its
 * first reward through ShowReward and turns on the button that fits the status. Collecting and
 * making up both go through SignIn to ActivityModule, which takes over the calendar from the reply
 * before it runs the callback; the callbacks then have the panel set up its days again.
 * PlayAnimation stands apart and only brings the cell in after a delay.
 */
using System.Numerics;
using cfg;
using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Motion;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Sdk;
using Tovan.Vantorra.TovanUIExtend;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>One day of the calendar.</summary>
public partial class SignItem
{
    private const string Pictures = "Sign/Atlas/";

    /// <summary>Canvas units. Pictures of cars have nearly half of that in air around them.</summary>
    private const float WidestPrize = 400;

    private const int LastDay = 6;

    private SignPanel? signPanel;

    /// <summary>From 0.</summary>
    public int Index { get; private set; }

    private static ActivityModule Activity => GamingPeripheralSystem.Instance.GetModule<ActivityModule>()!;

    private static Tables Tables => Kernel.Inst.GetModule<IGameplayConfig>()!.Tables;

    public void Show(SignInData day, int index, SignPanel panel)
    {
        (signPanel, Index) = (panel, index);
        // The seventh day, index 6, is grand whatever it holds; an earlier one only when its first
        // reward is a car.
        bool isGrand = index == LastDay || (day.Rewards.Count > 0 && Tables.ItemConfigs.GetOrDefault(day.Rewards[0].ItemId) is { Type: CommonItem.CarType });
        Day.Sprite = UIUtils.Picture($"{Pictures}{index + 1}_SignIn_LT.png");
        OwnerGameObject.GetComponent<Image>()!.Sprite = UIUtils.Picture(Pictures + (isGrand ? "GrandPrizeBG_SignIn_L.png" : "BG_SignIn_L.png"));
        ItemSpecial.SetActive(false);
        LevelBg.SetActive(false);
        bool hasReward = day.Rewards.Count > 0;
        // Set before ShowReward, which hides the amount again when the prize is a car.
        ItemNum.SetActive(hasReward);
        ItemIcon.SetActive(hasReward);
        MoneyType.SetActive(hasReward);
        ItemQualityLine.SetActive(hasReward);
        if (hasReward)
        {
            ShowReward(day.Rewards[0]);
        }

        Mask.SetActive(day.Status is ActivityModule.Collected or ActivityModule.Missed);
        ItemQuality.SetActive(day.Status is not (ActivityModule.Collected or ActivityModule.Missed));
        // At most one button shows, as each stands for a different status; CanBeMadeUp leaves only
        // BtnRetroSignIn.
        BtnSignIn.SetActive(day.Status == ActivityModule.Later);
        BtnCollect.SetActive(day.Status == ActivityModule.Waits);
        BtnCollected.SetActive(day.Status == ActivityModule.Collected);
        BtnMissed.SetActive(day.Status == ActivityModule.Missed);
        BtnRetroSignIn.SetActive(day.Status == ActivityModule.CanBeMadeUp);
    }

    /// <summary>The days come in one after the other.</summary>
    public void PlayAnimation(double seconds) => Appear(seconds).Forget();

    /// <summary>How rare a car is, by its level.</summary>
    public static int GetQuality(int Level) => Level switch { 4 or 5 or 6 => 2, 7 or 8 or 9 => 3, 10 => 4, _ => 1 };

    protected override void OnEventOnBtnMissedClickAction() => Tip.Show(Texts.Of("SignItem.cs_1"));

    protected override void OnEventOnBtnSignInClickAction() => Tip.Show(Texts.Of("SignItem.cs_2"));

    protected override void OnEventOnBtnCollectedClickAction() => Tip.Show(Texts.Of("SignItem.cs_3"));

    /// <summary>
    /// A day made up only refreshes the calendar; ShowGift runs for a day collected in time.
    /// </summary>
    protected override void OnEventOnBtnRetroSignInAction() => SignIn(() => signPanel?.InitDays());

    protected override void OnEventOnBtnCollectClickAction() => SignIn(ShowGift);

    private void SignIn(Action done)
    {
        if (Activity.signInActivityInfoModelData is { } calendar)
        {
            // The callback runs only on success, and a press while another request is under way is
            // dropped. An id too large for an int wraps instead of throwing.
            Activity.ReqSignIn(unchecked((int)calendar.ActivityId), Index, done);
        }
    }

    private void ShowGift()
    {
        // Looked up again because the reply may have replaced the calendar; an index past its end
        // shows no gift.
        if (Activity.signInActivityInfoModelData?.SignInDatas.ElementAtOrDefault(Index) is not { } day)
        {
            return;
        }

        signPanel?.InitDays();
        foreach (Reward reward in day.Rewards)
        {
            // The first car found takes over: the method returns after it, so
            // CommonRewardsShowPanel does not open for the other rewards.
            if (Tables.ItemConfigs.GetOrDefault(reward.ItemId) is { Type: CommonItem.CarType } item && Tables.CarConfigs.GetOrDefault(item.Param) is { } car)
            {
                ThinkingDataImp.TrackGameAction("解锁车辆", car.Id, car.CarLevel, "签到");
                signPanel?.GetRewardSucc();

                // The film of the car is seen, and not the calendar before it.
                signPanel?.Close(false);
                GamingPeripheralSystem.Instance.GetModule<CarGarageModule>()!.OnGetNewCar(car.Id);
                return;
            }
        }

        Kernel.Inst.UI!.OpenPanel(PanelName.CommonRewardsShowPanel, CommonRewardsShowPanelData.Of(day.Rewards));
        signPanel?.GetRewardSucc();
    }

    private void ShowReward(Reward reward)
    {
        if (Tables.ItemConfigs.GetOrDefault(reward.ItemId) is not { } item)
        {
            return;
        }

        CarConfig? car = item.Type == CommonItem.CarType ? Tables.CarConfigs.GetOrDefault(item.Param) : null;
        // A car shows its level in place of an amount.
        ItemNum.SetActive(car is null);
        Itemnumbg.SetActive(car is null);
        Level.SetActive(car is not null);
        ItemNum.Value = Coins.Of(reward.Num);
        MoneyType.Value = car?.CarName ?? Texts.Of(item.Name);
        // A car of level 3 has quality 1 and frame 2, level 5 gets frame 3, level 8 frame 4 and
        // level 10 frame 6; anything but a car takes frame 1.
        string frame = car is null ? "1" : GetQuality(car.CarLevel) switch { 1 => "2", 2 => "3", 3 => "4", _ => "6" };
        if (car is not null)
        {
            Level.Value = Texts.Of("GarageCarDetailPanel.cs_1", car.CarLevel);
        }

        ItemQualityLine.Sprite = UIUtils.Picture($"{Pictures}Quality{frame}_SignIn_L.png");
        ItemQuality.Sprite = frame == "6" ? UIUtils.Picture(Pictures + "Quality6_SignIn_L_Ex.png") : ItemQualityLine.Sprite;
        ItemIcon.Sprite = string.IsNullOrEmpty(item.SignIcon)
            ? Kernel.Inst.Assets!.Load<Sprite>(item.Icon)
            : UIUtils.Picture($"{Pictures}SignAwards/{item.SignIcon}");
        ItemIcon.SetNativeSize();
        // Needs the native width set just before: 800 units shrink to half, while 300 stay as they
        // are, since the scale is capped at 1.
        ItemIcon.Rect.LocalScale = Vector3.One * Math.Min(1, WidestPrize / ItemIcon.Rect.SizeDelta.X);
    }

    private async GameTask Appear(double seconds)
    {
        // An animator that is already enabled is left alone, so a cell that has come in does not
        // vanish and wait again.
        if (OwnerGameObject.GetComponent<Animator>() is { Enabled: false } motion)
        {
            OwnerGameObject.GetOrAddComponent<CanvasGroup>().Alpha = 0;
            await GameTask.Delay(seconds, DestroyToken);
            motion.Enabled = true;
        }
    }
}
