using System.Globalization;
using System.Numerics;
using Tovan.Core;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Motion;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

// Where the next air drop comes down, and when: the ring around its sign is full when it lands.
public partial class MinimapPanel
{
    private const int _airdropWarningPoolInitCount = 2;
    private const float SecondsToVanish = 0.5f;
    private const string WarningName = "AirdropWarning_";

    private readonly Stack<SceneObject> _airdropWarningPool = [];
    private readonly List<SceneObject> _airdropWarningCacheList = [];

    /// <summary>That of the air drop which lands at this server time.</summary>
    public bool GetAirdropWarningEffect(long endTimestamp, out RectTransform? effect)
    {
        effect = AirdropWarningsRootRectTransform.Find(WarningName + endTimestamp.ToString(CultureInfo.InvariantCulture)) as RectTransform;
        return effect?.SceneObject.ActiveSelf == true;
    }

    /// <summary>One to place and to name.</summary>
    public SceneObject GetAirdropWarningEffect()
    {
        SceneObject effect = _airdropWarningPool.TryPop(out SceneObject? spare) ? spare : SceneObject.Instantiate(TemplateRectTransform.SceneObject, PoolsRectTransform);
        _airdropWarningCacheList.Add(effect);
        effect.SetActive(true);
        return effect;
    }

    private void InitAirdropWarnings()
    {
        for (int i = 0; i < _airdropWarningPoolInitCount; i++)
        {
            _airdropWarningPool.Push(SceneObject.Instantiate(TemplateRectTransform.SceneObject, PoolsRectTransform));
        }

        this.Listen(EventName.SHOW_AIRDROP_AIRDROP_PREVIEW, _ => ShowAirdropWarnings());
    }

    /// <summary>For each that is still in the air and has none yet.</summary>
    private void ShowAirdropWarnings()
    {
        if (!ActiveSelf || DataUtils.airdropDatas is not { } airdrops)
        {
            return;
        }

        foreach (AirdropInfoModelData airdrop in airdrops.OriginDatas.Values)
        {
            float seconds = (airdrop.AvailableTimestampMs - TimeUtil.GetServerTimestamp()) / 1000f;
            if (seconds <= SecondsToVanish || airdrop.IsAvailable() || airdrop.IsPicked() || GetAirdropWarningEffect(airdrop.AvailableTimestampMs, out _))
            {
                continue;
            }

            SceneObject effect = GetAirdropWarningEffect();
            effect.Name = WarningName + airdrop.AvailableTimestampMs.Value.ToString(CultureInfo.InvariantCulture);
            effect.Transform.SetParent(AirdropWarningsRootRectTransform, keepWorldPose: false);
            ((RectTransform)effect.Transform).AnchoredPosition = OnSheet(airdrop.Pos.ToVector3());

            // The sheet is drawn larger; signs are not.
            effect.Transform.LocalScale = new Vector3(1 / Sheet.LocalScale.X);
            PlayAirdropWarningAnimation(effect, seconds).Forget();
        }
    }

    private async GameTask PlayAirdropWarningAnimation(SceneObject effect, float remaining)
    {
        Image progress = new AirdropWarningParts(effect.Transform).AppearProgress;
        progress.FillAmount = 0;
        _ = progress.TweenFill(1, remaining - SecondsToVanish).With(Ease.Linear);
        await GameTask.Delay(remaining - SecondsToVanish, DisableToken);
        _ = effect.Transform.TweenScale(0, SecondsToVanish);
        await GameTask.Delay(SecondsToVanish, DisableToken);
        TakeBack(effect);
    }

    private void TakeBack(SceneObject effect)
    {
        if (_airdropWarningCacheList.Remove(effect) && !effect.IsDestroyed)
        {
            Tween.KillAll(effect.Transform);
            effect.Transform.SetParent(PoolsRectTransform, keepWorldPose: false);
            effect.Name = nameof(TemplateRectTransform);
            effect.SetActive(false);
            _airdropWarningPool.Push(effect);
        }
    }

    private void TakeBackAirdropWarnings()
    {
        while (_airdropWarningCacheList.Count > 0)
        {
            TakeBack(_airdropWarningCacheList[^1]);
        }
    }
}
