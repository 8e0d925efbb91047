using System.Globalization;
using Qavi;
using SceneToolkit;
using Tovan.Core;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Motion;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The nitro button: charges, the next one on its way, and the push that runs. Its key is the car's boost. Who follows in a convoy has none: the leader's counts.</summary>
internal sealed class N2OAccelerationUI : ControlSection
{
    private readonly Animator? _animator;
    private readonly Transform _root;
    private readonly Image _coolDownBorder;
    private readonly Image _accelerationLeftPercent;
    private readonly TovanText _cooldownText;
    private readonly TovanText _numberText;
    private readonly CanvasGroup _infiniteN2OGroup;
    private N2OSystem? _nitro;
    private bool _wasBoostHeld;

    public N2OAccelerationUI(GameInputControllerPanel panel) : base(panel)
    {
        _root = panel.N2OUI;
        _animator = _root.GetComponent<Animator>();
        _coolDownBorder = Part<Image>("CoolDownBorder");
        _accelerationLeftPercent = Part<Image>("AccelerationLeft");
        _cooldownText = Part<TovanText>("CooldownText");
        _numberText = Part<TovanText>("NumberText");
        _infiniteN2OGroup = _root.Find("InfiniteGroup")!.SceneObject.GetOrAddComponent<CanvasGroup>();
        _root.GetComponent<Button>()!.Clicked.Add(Accelerate);
        this.Listen<FormationRole>(EventName.SET_FORMATION_ROLE, role => Show(_root, role != FormationRole.Teammate));
        DestroyToken.UnsafeRegister(static self => ((N2OAccelerationUI)self!).Unbind(), this);
    }

    public override void OnUpdate(float dt)
    {
        if (Global.SingletonNullable && Global.GetSystem<N2OSystem>() is { } nitro && nitro != _nitro)
        {
            Unbind();
            Bind(nitro);
        }

        bool isHeld = CarManager.Instance?.Input?.Boost == true;
        if (isHeld && !_wasBoostHeld && _root.SceneObject.ActiveSelf)
        {
            Accelerate();
        }

        _wasBoostHeld = isHeld;
    }

    private T Part<T>(string name) where T : class =>
        _root.Find(name)?.GetComponent<T>() ?? throw new InvalidOperationException($"The nitro button has no '{name}'.");

    private void Bind(N2OSystem nitro)
    {
        _nitro = nitro;
        nitro.UseCountChangeEvent += OnUseCountChange;
        nitro.AcceleratePercentChangeEvent += OnAcceleratePercentChange;
        nitro.CooldownChangeEvent += OnCooldownChange;
        nitro.dataHolder.OnInfiniteN2OStart += OnInfiniteN2OStart;
        nitro.dataHolder.OnInfiniteN2OEnd += OnInfiniteN2OEnd;
        OnUseCountChange(0, nitro.currentUseCount);
        OnInfiniteN2OEnd();
    }

    private void Unbind()
    {
        if (_nitro is not { } nitro)
        {
            return;
        }

        nitro.UseCountChangeEvent -= OnUseCountChange;
        nitro.AcceleratePercentChangeEvent -= OnAcceleratePercentChange;
        nitro.CooldownChangeEvent -= OnCooldownChange;
        nitro.dataHolder.OnInfiniteN2OStart -= OnInfiniteN2OStart;
        nitro.dataHolder.OnInfiniteN2OEnd -= OnInfiniteN2OEnd;
        _nitro = null;
    }

    private void Accelerate()
    {
        if (_nitro is { currentUseCount: > 0 } nitro && SelfPlayerView.IsOnTheWay(PlayManager.Ins?.controller))
        {
            nitro.Accelerate();
        }
    }

    private void OnUseCountChange(int old, int count)
    {
        _numberText.Value = count.ToString(CultureInfo.InvariantCulture);
        foreach ((string part, bool isShown) in (ReadOnlySpan<(string, bool)>)[
            ("DummyOn", count > 0), ("DummyOff", count == 0), ("CooldownText", count == 0), ("CoolDownBorder", count == 0),
            ("NumberBg", count > 1), ("NumberText", count > 1), ("FxGlow", count > 0), ("FxIcon", count < old)])
        {
            _root.Find(part)?.SetActive(isShown);
        }

        if (count != old)
        {
            _animator?.Play(count < old ? "Anim_BtnN2O_Use" : "Anim_BtnN2O_Loop");
        }
    }

    private void OnAcceleratePercentChange(float left)
    {
        Show(_accelerationLeftPercent, left > 0);
        _accelerationLeftPercent.FillAmount = left;
    }

    private void OnCooldownChange(float fill, float seconds, int charges)
    {
        Show(_accelerationLeftPercent, false);
        _coolDownBorder.FillAmount = fill;
        if (charges == 0)
        {
            _cooldownText.Value = string.Create(CultureInfo.InvariantCulture, $"{seconds:F1}s");
        }
    }

    private void OnInfiniteN2OStart() => _infiniteN2OGroup.Alpha = 1;

    private void OnInfiniteN2OEnd() => _infiniteN2OGroup.Alpha = 0;
}
