/*
 * Counts the shown money towards the account's sum while holding back what the player has not yet
 * seen arrive. A push from the server is sorted by reason: evaluation money waits in a queue until
 * its run has been shown, reward money waits until its coin lands, and the rest counts at once.
 * All three ways end in ChangeMoneyAnim, which sets the target, and OnUpdate moves the text there.
 * An amount must leave its hidden sum before that call, or the target stays too low.
 */
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Network;
using Tovan.Vantorra.TovanUIExtend;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>The player's money. What he has not seen arrive yet is not in it: coins still fly, and points are paid when their run has been shown.</summary>
internal sealed class MoneyCounter : RoamSection
{
    // Seconds: the count to the new sum, and how long the change is shown.
    private const float timeA = 1;
    private const float timeB = 3;

    private static readonly Colour s_gain = Colour.Parse("#FFD83B");
    private static readonly Colour s_loss = Colour.Parse("#BEBEBE");

    private readonly Text moneyText;
    private readonly Text moneyChangeText;
    private readonly RectTransform moneyFlyTarget;
    private readonly SceneObject CoinFlyItemPrefab;
    private readonly ObjectPool<SceneObject> FlyCoinItemPool;
    /// <summary>
    /// One entry for each evaluation push, in order of arrival; evaluationNum is their sum, and the
    /// two must change together.
    /// </summary>
    private readonly Queue<int> evaluationQueue = [];
    private int curMoney;
    private int lastMoney;
    private int targetMoney;
    private int rewardNum;
    private int evaluationNum;
    /// <summary>
    /// Both timers start at their end, so nothing runs before the first change.
    /// </summary>
    private float sumTimeA = timeA;
    private float sumTimeB = timeB;
    private CoinFlyItem? lastFlyItem;

    public MoneyCounter(GameFreeRoamPanel panel) : base(panel)
    {
        moneyText = panel.MoneyText;
        moneyChangeText = panel.MoneyChangeText;
        moneyFlyTarget = panel.MoneyIcon;
        CoinFlyItemPrefab = panel.CoinFlyItem.SceneObject;
        CoinFlyItemPrefab.SetActive(false);
        FlyCoinItemPool = new ObjectPool<SceneObject>(
            () => SceneObject.Instantiate(CoinFlyItemPrefab, CoinFlyItemPrefab.Transform.Parent), actionOnDestroy: static coin => EngineObject.Destroy(coin), defaultCapacity: 3, maxSize: 20);
        curMoney = targetMoney = DataUtils.MyData?.Money ?? 0;
        moneyText.Value = Coins.Of(curMoney);
        moneyChangeText.SceneObject.SetActive(false);
        this.Listen(NetEvent.GET_MONEY, OnPushGetMoney);
        this.Listen(EventName.GameConnectionOpen, OnReconnect);

        // The gift of the day goes into the account, and this server learns of it only when it is asked to look.
        this.Listen(UIEventName.OnGetSignReward, static () => GameLogicConnection.Inst?.RequestReloadUserInfo(null, null));
    }

    /// <summary>Money the player has but is not shown yet.</summary>
    private int Hidden => Math.Max(rewardNum, 0) + Math.Max(evaluationNum, 0);

    public override void OnUpdate(float dt)
    {
        if (sumTimeA < timeA)
        {
            sumTimeA += dt;
            // From 100 to 300 after half a second gives 100 + (int)(0.5 * 200) = 200. The clamp
            // makes the last step land exactly on the target even if a frame overshoots.
            curMoney = lastMoney + (int)(Math.Clamp(sumTimeA / timeA, 0, 1) * (targetMoney - lastMoney));
            moneyText.Value = Coins.Of(curMoney);
        }

        // Time is added only while the change is shown, and the step that reaches the limit hides
        // it once.
        if (sumTimeB < timeB && (sumTimeB += dt) >= timeB)
        {
            moneyChangeText.SceneObject.SetActive(false);
        }
    }

    /// <summary>A run has been shown to its end: what it brought is counted.</summary>
    public void ShowEvaluationMoneyWhenEndAnim()
    {
        // An empty queue is normal, for a run that brought no money is never queued.
        if (evaluationQueue.TryDequeue(out int amount))
        {
            evaluationNum -= amount;
            ChangeMoneyAnim(DataUtils.MyData?.Money ?? 0, amount);
        }
    }

    private void OnPushGetMoney(PushGetMoney push)
    {
        switch ((MoneyChangeReason)push.Reason)
        {
            // Stands first so that a change of zero starts no animation, whatever its reason.
            case var _ when push.DeltaMoney == 0:
                break;
            case MoneyChangeReason.MoneyChangeReasonFreeRoamEvaluation:
                evaluationNum += push.DeltaMoney;
                evaluationQueue.Enqueue(push.DeltaMoney);
                break;
            // A reward that takes money away fails this condition and falls to the default, where
            // it counts at once without a coin.
            case MoneyChangeReason.MoneyChangeReasonFreeRoamReward when push.DeltaMoney > 0:
                OnGetRewardItemMoney(push.DeltaMoney);
                break;
            default:
                ChangeMoneyAnim(push.TotalMoney, push.DeltaMoney);
                break;
        }
    }

    /// <summary>Nobody knows which runs were shown meanwhile.</summary>
    private void OnReconnect()
    {
        // The sum is taken before the reset and then shown as a single change. Coins in flight are
        // left alone, as rewardNum is settled when they land.
        int amount = evaluationNum;
        evaluationQueue.Clear();
        evaluationNum = 0;
        if (amount > 0)
        {
            ChangeMoneyAnim(DataUtils.MyData?.Money ?? 0, amount);
        }
    }

    private void ChangeMoneyAnim(int total, int delta)
    {
        // Starts from what is shown now, so a change in the middle of a count goes on without a
        // jump.
        lastMoney = curMoney;
        // With 1000 in the account, 50 still flying and 200 waiting for a run, the count stops at
        // 750.
        targetMoney = total - Hidden;
        moneyChangeText.Value = Coins.Change(delta);
        moneyChangeText.Colour = delta > 0 ? s_gain : s_loss;
        moneyChangeText.SceneObject.SetActive(true);
        sumTimeA = sumTimeB = 0;
    }

    /// <summary>Coins that are picked up one after the other fly as one.</summary>
    private void OnGetRewardItemMoney(int delta)
    {
        // Only the new part is added, since a waiting coin's sum is already in here: 10 waiting
        // and 5 more make rewardNum 15 and amount 15.
        rewardNum += delta;
        int amount = delta;
        if (lastFlyItem is { IsFly: false } waiting && waiting)
        {
            amount += waiting.Num;
        }
        else
        {
            lastFlyItem = FlyCoinItemPool.Get().GetOrAddComponent<CoinFlyItem>();
            lastFlyItem.SetFlyParam(1.2f, 0.6f, 0.5f);
        }

        CoinFlyItem coin = lastFlyItem;
        // The pool is given no action for getting or releasing, so a used coin is made visible and
        // put back at the prefab's place here.
        coin.SceneObject.SetActive(true);
        coin.Transform.SetParent(CoinFlyItemPrefab.Transform.Parent);
        coin.Transform.Position = CoinFlyItemPrefab.Transform.Position;
        coin.Transform.LocalScale = CoinFlyItemPrefab.Transform.LocalScale;
        coin.PlayAnimation(amount, moneyFlyTarget, () =>
        {
            FlyCoinItemPool.Release(coin.SceneObject);
            // A newer coin may have taken the field meanwhile, and it must stay there to gather
            // the next rewards.
            lastFlyItem = lastFlyItem == coin ? null : lastFlyItem;
            rewardNum -= amount;
            ChangeMoneyAnim(DataUtils.MyData?.Money ?? 0, amount);
        }).Forget();
    }
}
