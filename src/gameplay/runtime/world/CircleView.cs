using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Consts;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The storm's wall and its circles. Once all race to one goal, it is gone for good.</summary>
public class CircleView : TrackView<DeadZoneInfoModelData, DeadZoneInfo>
{
    private CirclePoisonView? _circlePoisonView;
    private bool _isSafe = true;
    private bool _isHidden;

    /// <summary>Told when it changes.</summary>
    public bool isSafe
    {
        get => _isSafe;
        set
        {
            if (_isSafe != value)
            {
                _isSafe = value;
                Kernel.Event.Invoke(EventName.UPDATE_IN_SAFE_AREA, value);
            }
        }
    }

    public override void OnUpdate(float dt)
    {
        base.OnUpdate(dt);
        if (bindDataObject is not { } circle || _isHidden)
        {
            return;
        }

        if (DataUtils.finalDuelData?.State.Value >= (int)FinalState.FinalStateRunning)
        {
            _isHidden = true;
            HideCircle();
            Kernel.Event.Invoke(EventName.HIDE_CIRCLE);
            return;
        }

        if (_circlePoisonView)
        {
            _circlePoisonView.SetCenter(circle.CurPos with { Y = 0 });
            _circlePoisonView.SetRadius(circle.CurRadius);
        }
    }

    public override void OnRemove()
    {
        base.OnRemove();
        if (_circlePoisonView)
        {
            EngineObject.Destroy(_circlePoisonView.SceneObject);
            AudioEffect.PoisonCircle.Disable();
            VisualEffect.PoisonCircle.Disable();
            VisualEffect.PoisonCircle.ColorAdjust(false);
        }
    }

    protected override void OnDataUpdate(DeadZoneInfoModelData data)
    {
        base.OnDataUpdate(data);
        Kernel.Event.Invoke(GameplayEvent.UI_UpdateSafeAreaCircle, data);
    }

    protected override void CreateAndSetup()
    {
        if (!_circlePoisonView && PlayManager.Ins?.Roots is { } roots && GamePlayUtil.CreateCirclePoison() is { } wall)
        {
            wall.Transform.SetParent(roots["View_Circle"]);
            _circlePoisonView = wall.GetComponent<CirclePoisonView>();
        }

        if (_circlePoisonView)
        {
            _circlePoisonView.Show();
        }
    }

    private void HideCircle()
    {
        if (_circlePoisonView)
        {
            _circlePoisonView.Hide();
        }

        VisualEffect.PoisonCircle.ColorAdjust(false);
        VisualEffect.PoisonCircle.Disable();
    }
}
