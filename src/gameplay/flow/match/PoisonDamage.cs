using System.Numerics;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay;

/// <summary>What the storm does to a car: damage that rises smoothly between the server's numbers, and what the driver sees and hears of it.</summary>
public class PoisonDamage : Component
{
    // Metres from the edge within which the screen begins to turn, and is turned fully.
    private const float FarFromEdge = 500;
    private const float NearEdge = 200;

    private float _maxHp;
    private bool _isOutOfSafeArea;
    private bool _isInDamage;
    private float _serverHp;
    private float _showHp;

    /// <summary>What the display has; none while it shows another car.</summary>
    private float? _toldHp;

    private bool _isSelfPlayer;

    /// <summary>Damage shown: it rises from 0 to the match's maximum.</summary>
    public float CurHp => _showHp;

    private static DeadZoneInfoModelData? CircleData => DataUtils.circleData;

    /// <summary>One screen shows one car: that of the player, or the one that he watches once he is out.</summary>
    private bool IsViewers => CarManager.Instance?.Watching.WatchCar is { } watched && watched ? watched.CarTransform == Transform : _isSelfPlayer;

    public void Init(float curHp, float maxHp, bool isSelfPlayer)
    {
        _serverHp = curHp;
        _maxHp = maxHp;
        _isSelfPlayer = isSelfPlayer;
    }

    public void SetServerHp(float hp) => _serverHp = hp;

    public void RefreshUIHP()
    {
        FollowServer();
        Kernel.Event.Invoke(EventName.UI_UpdatePlayerHp, _showHp / _maxHp);
        Kernel.Event.Invoke(EventName.SHOW_CIRCLE_IN_CIRCLE_WARNING, _isInDamage);
    }

    protected override void OnCreated() => this.Listen(GameplayEvent.ON_WATCH_PLAYER_CHANGED, OnWatchPlayerChanged);

    protected override void OnFrame()
    {
        if (CircleData is not { } circle)
        {
            return;
        }

        Vector3 position = Transform.Position;
        Vector3 centre = circle.CurPos;
        float radius = circle.CurRadius;
        float distance = new Vector2(position.X - centre.X, position.Z - centre.Z).Length();
        bool isViewers = IsViewers;
        _isOutOfSafeArea = circle.Enable && distance > radius;
        if (_isInDamage != _isOutOfSafeArea && circle.Level >= 1 && _showHp < _maxHp)
        {
            SetInDamage(_isOutOfSafeArea, isViewers);
        }

        FollowServer();
        if (isViewers)
        {
            ShowStorm(circle, centre, radius, MathF.Abs(radius - distance));
        }

        if (_isInDamage)
        {
            _showHp += Clock.DeltaTime * circle.DamagePerSecond;
        }

        if (!isViewers)
        {
            _toldHp = null;
        }
        else if (_toldHp != _showHp)
        {
            _toldHp = _showHp;
            Kernel.Event.Invoke(EventName.UI_UpdatePlayerHp, _showHp / _maxHp);
        }
    }

    protected override void OnDisabled()
    {
        // Who is brought back has left the storm that put him out.
        _isInDamage = false;
        if (IsViewers)
        {
            VisualEffect.PoisonCircle.ColorAdjust(false);
            VisualEffect.PoisonCircle.Disable();
            AudioEffect.PoisonCircle.Disable();
            Kernel.Event.Invoke(EventName.SHOW_CIRCLE_IN_CIRCLE_WARNING, false);
        }
    }

    private void OnWatchPlayerChanged(CarSimulator? previous, CarSimulator? current)
    {
        if (IsViewers)
        {
            RefreshUIHP();
        }
    }

    /// <summary>Only the storm hurts: outside of it there is nothing to run ahead of, and a new car comes unharmed.</summary>
    private void FollowServer()
    {
        if (!_isInDamage || MathF.Abs(_showHp - _serverHp) > 2 * (CircleData?.DamagePerSecond ?? 0))
        {
            _showHp = _serverHp;
        }
    }

    private void SetInDamage(bool isInDamage, bool isViewers)
    {
        _isInDamage = isInDamage;
        if (isViewers)
        {
            Kernel.Event.Invoke(EventName.SHOW_CIRCLE_IN_CIRCLE_WARNING, isInDamage);
        }

        if (_isSelfPlayer)
        {
            Kernel.Event.Invoke(new GamingLocalPlayerTakingDamageChange(isInDamage));
        }
    }

    private void ShowStorm(DeadZoneInfoModelData circle, Vector3 centre, float radius, float toEdge)
    {
        FinalState final = (FinalState)(DataUtils.finalDuelData?.State.Value ?? 0);
        if (!circle.Enable || final is FinalState.FinalStateRunning or FinalState.FinalStateFinish)
        {
            VisualEffect.PoisonCircle.Disable();
        }
        else
        {
            float intensity = Math.Clamp((FarFromEdge - toEdge) / (FarFromEdge - NearEdge), 0, 1);
            VisualEffect.PoisonCircle.Update(intensity, centre.X, centre.Z, radius);
        }

        VisualEffect.PoisonCircle.ColorAdjust(_isInDamage);
        if (_isInDamage)
        {
            AudioEffect.PoisonCircle.Enable();
        }
        else
        {
            AudioEffect.PoisonCircle.Disable();
        }
    }
}
