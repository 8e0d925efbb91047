using System.Globalization;
using SceneToolkit;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The nitro button: charges, the next one on its way, and the push that runs. Its key is the car's boost. Who follows in a convoy has none: the leader's counts.</summary>
internal sealed class N2OAccelerationUI : ControlSection
{
    /// <summary>As long as the button shows that a charge goes, it takes no other: two quick presses are one.</summary>
    private const double SecondsOfUse = 2 / 3.0;

    private readonly NitroParts _parts;
    private N2OSystem? _nitro;
    private bool _wasBoostHeld;
    private double _readyAt;

    public N2OAccelerationUI(GameInputControllerPanel panel) : base(panel)
    {
        _parts = panel.N2OUI;
        _parts.Button.Clicked.Add(Accelerate);
        this.Listen(GameplayEvent.SET_FORMATION_ROLE, role => Show(_parts.Root, role != FormationRole.Teammate));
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
        if (isHeld && !_wasBoostHeld && _parts.Root.SceneObject.ActiveSelf)
        {
            Accelerate();
        }

        _wasBoostHeld = isHeld;
    }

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
        if (_nitro is { currentUseCount: > 0 } nitro && Clock.Time >= _readyAt && SelfPlayerView.IsOnTheWay(PlayManager.Ins?.controller))
        {
            nitro.Accelerate();
        }
    }

    private void OnUseCountChange(int old, int count)
    {
        _parts.NumberText.Value = count.ToString(CultureInfo.InvariantCulture);
        foreach ((Component part, bool isShown) in (ReadOnlySpan<(Component, bool)>)[
            (_parts.DummyOn, count > 0), (_parts.DummyOff, count == 0), (_parts.CooldownText, count == 0), (_parts.CoolDownBorder, count == 0),
            (_parts.NumberBg, count > 1), (_parts.NumberText, count > 1), (_parts.FxGlow, count > 0), (_parts.FxIcon, count < old)])
        {
            Show(part, isShown);
        }

        _readyAt = count < old ? Clock.Time + SecondsOfUse : _readyAt;
        if (count != old)
        {
            _parts.Animator.Play(count < old ? "Anim_BtnN2O_Use" : "Anim_BtnN2O_Loop");
        }
    }

    private void OnAcceleratePercentChange(float left)
    {
        Show(_parts.AccelerationLeft, left > 0);
        _parts.AccelerationLeft.FillAmount = left;
    }

    private void OnCooldownChange(float fill, float seconds, int charges)
    {
        Show(_parts.AccelerationLeft, false);
        _parts.CoolDownBorder.FillAmount = fill;
        if (charges == 0)
        {
            _parts.CooldownText.Value = string.Create(CultureInfo.InvariantCulture, $"{seconds:F1}s");
        }
    }

    private void OnInfiniteN2OStart() => _parts.InfiniteGroup.Alpha = 1;

    private void OnInfiniteN2OEnd() => _parts.InfiniteGroup.Alpha = 0;
}
