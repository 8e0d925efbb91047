using cfg;
using QaviFramework;
using Tovan.Engine;
using Tovan.Vantorra.Tutorial;
using Vantorra.Logic.Tutorial;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>Leads the player's hands until the car points at the finish: the world moves only while he holds the key that shines.</summary>
public sealed class GBTurnToEnd(GuideBehaviorInfo row) : GuideBehavior(row)
{
    /// <summary>Degrees.</summary>
    private const float NearEnough = 10;

    /// <summary>Degrees; beyond, both sides are as good, and he keeps to the one that he has begun with.</summary>
    private const float SureOfSide = 150;

    // m/s: below the first he needs speed to turn, above the second he has it.
    private const float TooSlow = 5;
    private const float FastEnough = 10;

    private readonly bool MandatoryGuide = Flag(row.Args1);

    private TutorialInputControllerPanel? panel;
    private TutorialStep12Controller step12Controller = null!;
    private QaviButton _btnDirection = null!;
    private QaviButton _btnAccelerator = null!;
    private QaviButton? _shown;
    private bool _needAccelerator;

    internal override float PatienceSeconds => 40;

    protected override bool WaitsForPlayer => true;

    public override void Execute()
    {
        TutorialInputControllerPanel? keys = PanelMgr.Inst.GetPanel<TutorialInputControllerPanel>();
        TutorialStep12Controller? lesson = SceneObject.FindComponent<TutorialStep12Controller>(includeInactive: true);
        if (!MandatoryGuide || lesson?.AngleCarForwardWithFinish() < NearEnough)
        {
            // Nothing to be told: he looks at it.
            Finish();
            return;
        }

        base.Execute();
        if (keys is null || lesson is null || Level is null)
        {
            GoWithout("the keys or the duel");
            return;
        }

        (panel, step12Controller, _needAccelerator, _shown) = (keys, lesson, false, null);
        _btnDirection = DirectionKey(keys);
        _btnAccelerator = keys.BtnAccelerate;
        keys.OnUpdateAfterAction += Update;
    }

    public override void Undo()
    {
        base.Undo();
        Release();
    }

    public override void OnDestroy()
    {
        base.OnDestroy();
        Release();
    }

    private void Update()
    {
        float angle = step12Controller.AngleCarForwardWithFinish();
        if (Level is not { } level || angle < NearEnough)
        {
            Release();
            Finish();
            return;
        }

        if (angle < SureOfSide)
        {
            // He may have turned too far.
            _btnDirection = DirectionKey(panel!);
        }

        float speed = level.Player.Car.RB.Velocity.Length();
        _needAccelerator = speed < TooSlow || (speed <= FastEnough && _needAccelerator);
        QaviButton target = _needAccelerator ? _btnAccelerator : _btnDirection;
        if (_shown != target)
        {
            _shown = target;
            GuideTip.ShowGuideMask(target.Rect, null).Forget();
        }

        if (target.Pressed)
        {
            level.ResumeGameTime();
        }
        else
        {
            level.StopGameTime();
        }
    }

    private QaviButton DirectionKey(TutorialInputControllerPanel keys) => step12Controller.NeedTurnDirection() > 0 ? keys.BtnRight : keys.BtnLeft;

    private void Release()
    {
        if (panel is not null)
        {
            panel.OnUpdateAfterAction -= Update;
            panel = null;
            GuideTip.ForceHideGuideMask();
            Level?.ResumeGameTime();
        }
    }
}
