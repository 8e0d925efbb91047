using System.Numerics;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.TovanUIExtend;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The gold of the driver who is watched. What he gains flies there as a coin, and is counted when it arrives.</summary>
internal sealed class GoldCounter : HudSection
{
    private const float SecondsForNotice = 0.5f;

    /// <summary>The gold of a duel is handed over when its end has been shown. Whoever misses that gets it after this time.</summary>
    private const float SecondsForDuelEnd = 15;

    /// <summary>The scale to which a coin grows.</summary>
    private const float LargestCoin = 1.5f;

    private readonly ShownNumber TextCoin;
    private readonly RectTransform ImgCoin;
    private readonly SceneObject CoinFlyItemPrefab;
    private readonly Stack<CoinFlyItem> FlyCoinItemPool = [];
    private readonly Dictionary<int, PushGetGold> LastPkPushGetGolds = [];
    private int _lastShowUid;
    private int _lastShowCoin;
    private bool _isGainSeen;
    private float _secondsToWait;
    private int _flying;

    public GoldCounter(MatchHud hud) : base(hud)
    {
        TextCoin = new ShownNumber(hud.Parts.TextCoin, Coins.Format);
        ImgCoin = hud.Parts.CoinIcon;
        CoinFlyItemPrefab = hud.Parts.CoinFlyItem.SceneObject;
        CoinFlyItemPrefab.SetActive(false);
        TextCoin.Clear();
        this.Listen(NetEvent.GET_GOLD, OnGetGold);
    }

    /// <summary>Lets the gold of the last duel fly, once.</summary>
    /// <param name="from">The coin before its sum; none for where other gold appears.</param>
    public void FlyDuelGold(RectTransform? from = null)
    {
        if (DataUtils.CurPlayerData is { } player && LastPkPushGetGolds.Remove(player.Uid, out PushGetGold? push))
        {
            OnShowPlayerGoldChange(push.Count, from ?? (RectTransform)CoinFlyItemPrefab.Transform, isSumWritten: from is not null);
        }
    }

    public override void OnUpdate(float dt)
    {
        _secondsToWait -= dt;
        if (DataUtils.CurPlayerData is not { } player)
        {
            return;
        }

        int gold = player.Gold;
        bool isGain = player.Uid == _lastShowUid && gold > _lastShowCoin;
        if (isGain && !_isGainSeen)
        {
            // The server may tell the new sum first and only then where it comes from.
            _secondsToWait = Math.Max(_secondsToWait, SecondsForNotice);
        }

        _isGainSeen = isGain;
        if (!isGain || (_flying == 0 && _secondsToWait <= 0))
        {
            _lastShowUid = player.Uid;
            _lastShowCoin = gold;
            TextCoin.Set(gold);
        }
    }

    private void OnGetGold(PushGetGold push)
    {
        if (push.Source == (int)GoldSource.GoldSourcePk)
        {
            LastPkPushGetGolds[push.Uid] = push;
            _secondsToWait = SecondsForDuelEnd;
        }
        else if (DataUtils.CurPlayerData?.Uid.Value == push.Uid)
        {
            OnShowPlayerGoldChange(push.Count, (RectTransform)CoinFlyItemPrefab.Transform, isSumWritten: false);
        }
    }

    /// <summary>The whole sum can be read, also of a coin that begins at the edge, and below one that has not flown off yet.</summary>
    private void KeepInPicture(RectTransform coin)
    {
        Vector2 size = coin.Rect.Size * LargestCoin;
        Vector2 room = (((RectTransform)coin.Parent!).Rect.Size - size) / 2;
        Vector2 place = coin.AnchoredPosition - new Vector2(0, _flying * size.Y);
        coin.AnchoredPosition = Vector2.Clamp(place, -room, room);
    }

    private void OnShowPlayerGoldChange(int delta, RectTransform coinStartPoint, bool isSumWritten)
    {
        if (delta <= 0)
        {
            return;
        }

        if (!FlyCoinItemPool.TryPop(out CoinFlyItem? coin))
        {
            coin = SceneObject.Instantiate(CoinFlyItemPrefab, CoinFlyItemPrefab.Transform.Parent).AddComponent<CoinFlyItem>();
        }

        // What is written may still be on its way in: the coin goes with it.
        coin.Transform.SetParent(isSumWritten ? coinStartPoint : CoinFlyItemPrefab.Transform.Parent);
        coin.Transform.Position = coinStartPoint.Position;
        coin.Transform.LocalScale = CoinFlyItemPrefab.Transform.LocalScale;
        if (isSumWritten)
        {
            ((RectTransform)coin.Transform).AnchoredPosition = Vector2.Zero;
        }
        else
        {
            KeepInPicture((RectTransform)coin.Transform);
        }

        coin.SceneObject.SetActive(true);
        _flying++;
        coin.PlayAnimation(delta, ImgCoin, () =>
        {
            _flying--;
            _secondsToWait = 0;
            FlyCoinItemPool.Push(coin);
        }, isSumWritten).Forget();
    }
}
