using System.Numerics;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Behaviour;
using Tovan.Engine.Maths;
using Tovan.Vantorra.Car;

namespace Vantorra.Logic.Tutorial;

/// <summary>The player challenges a rival who drives by himself, and has to beat him.</summary>
public sealed class TutorialStep12Controller : Component, ITutorialStepController
{
    /// <summary>Metres from the rival before the duel. Whoever drives on past him along the road would find nothing there.</summary>
    private const float FarthestBefore = 620;

    public BehaviourTree tree = null!;

    /// <summary>The rival's hands and eyes.</summary>
    public NormalAICarControl agent = null!;

    public TutorialAICar AICar = null!;
    public TutorialFinishingLine FinishingLine1 = null!;
    public TutorialFinishingLine FinishingLine2 = null!;

    /// <summary>Seconds for the duel.</summary>
    public float pkTimeout = 360;

    /// <summary>Metres within which the rival comes to the player.</summary>
    public float checkDistance = 10;

    /// <summary>Metres within which he can be challenged.</summary>
    public float pkDistance = 30;

    /// <summary>Seconds beside the rival without a challenge.</summary>
    public float timeout = 120;

    private readonly List<Vector3> follow_path = [default, default];
    private BehaviourOwner _behaviourTreeOwner = null!;
    private TutorialFinishingLine? selectFinishLine;
    private Vector3 _agentStartPos;
    private Quaternion _agentStartRot;
    private bool running;
    private bool pking;
    private bool in_distance;
    private bool inPKDistance;
    private bool _isLed;
    private float timer;

    private static TutorialPlayer Player => TutorialGameManager.Singleton.Player;

    /// <summary>Once, after the last lesson has been placed on the land.</summary>
    private Blackboard Memory => _behaviourTreeOwner.Blackboard!;

    public void OnEnter()
    {
        running = true;
        timer = timeout;
        pking = in_distance = inPKDistance = _isLed = false;
        AICar.SceneObject.SetActive(true);
        AICar.car.UpdateTransform(_agentStartPos, _agentStartRot);
        AICar.car.RB.Velocity = AICar.car.RB.AngularVelocity = Vector3.Zero;

        // What she drove when the lesson ended the last time is over.
        agent.Park();
        _behaviourTreeOwner.Load(tree);
        Memory.Set("patrol_path", PlacesOf("巡逻点"));
        Memory.Set("follow_path", follow_path);
        Memory.Set("finish_path", PlacesOf("终点寻路点1"));
        Memory.Set("pking", false);
        Memory.Set("in_distance", false);
        _behaviourTreeOwner.Begin();
        Core.Event.Invoke(new TutorialStepStart(this));
    }

    public void OnExit()
    {
        TutorialGameManager.Singleton.StopPk();
        if (_isLed)
        {
            _isLed = false;
            TutorialGameManager.Singleton.HideGuideLine();
        }

        running = false;
        _behaviourTreeOwner.Halt();
        AICar.SceneObject.SetActive(false);
        FinishingLine1.SceneObject.SetActive(false);
        FinishingLine2.SceneObject.SetActive(false);
        selectFinishLine = null;
        Core.Event.Invoke(new TutorialCheckInPKDistance(false));
    }

    public void StartPk()
    {
        if (running)
        {
            selectFinishLine = FinishingLine1;
            selectFinishLine.SceneObject.SetActive(true);
            TutorialGameManager.Singleton.StartPk(AICar, selectFinishLine, pkTimeout);
        }
    }

    /// <summary>Positive when the finish lies to the right of the car's nose; 0 without a finish.</summary>
    public float NeedTurnDirection()
    {
        Vector3 forward = Player.Car.Transform.Forward;
        Vector3 way = ToFinish();
        return (forward.Z * way.X) - (forward.X * way.Z);
    }

    /// <summary>Degrees between the car's nose and the finish; 0 without a finish.</summary>
    public float AngleCarForwardWithFinish() => Vectors.Angle(Vectors.Flat(Player.Car.Transform.Forward), Vectors.Flat(ToFinish()));

    protected override void OnCreated()
    {
        _behaviourTreeOwner = SceneObject.GetOrAddComponent<BehaviourOwner>();
        (_agentStartPos, _agentStartRot) = (agent.Transform.Position, agent.Transform.Rotation);
        AICar.SceneObject.SetActive(false);
        FinishingLine1.SceneObject.SetActive(false);
        FinishingLine2.SceneObject.SetActive(false);
        this.Listen<TutorialPlayerExitPk>(OnTutorialPlayerExitPk);
    }

    protected override void OnFrame()
    {
        if (!running)
        {
            return;
        }

        float distance = Vector3.Distance(AICar.position, Player.position);
        bool wasPking = pking;
        bool wasNear = in_distance;
        pking = Player.GameState == ECarGameState.PKing;
        inPKDistance = distance <= pkDistance;
        in_distance = distance < checkDistance;
        Core.Event.Invoke(new TutorialCheckInPKDistance(inPKDistance && !pking));
        if (inPKDistance && !pking)
        {
            Core.Event.Invoke(new TutorialMessage("CanClickPK"));
        }

        LeadToRival();

        (follow_path[0], follow_path[1]) = (AICar.position, Player.position);
        if (pking != wasPking || in_distance != wasNear)
        {
            // He thinks anew at once, not when he has arrived.
            _behaviourTreeOwner.Halt();
            Memory.Set("pking", pking);
            Memory.Set("in_distance", in_distance);
            _behaviourTreeOwner.Begin();
        }

        if (!pking && distance > FarthestBefore)
        {
            // As if he had left the lesson's roads.
            Core.Event.Invoke(new TutorialMessage(TutorialGameManager.WallMessage + "_3"));
            return;
        }

        if (in_distance && !pking && (timer -= Clock.DeltaTime) <= 0)
        {
            Core.Event.Invoke(new TutorialStepFailed(this));
            Core.Event.Invoke(new TutorialMessage("WaitPKTimeOut"));
            OnExit();
        }
    }

    /// <summary>Whoever has driven past her sees the way back; in the duel the line belongs to the finish.</summary>
    private void LeadToRival()
    {
        if (pking || _isLed == !inPKDistance)
        {
            return;
        }

        _isLed = !inPKDistance;
        if (_isLed)
        {
            TutorialGameManager.Singleton.ShowGuideLine(AICar.car.Transform);
        }
        else
        {
            TutorialGameManager.Singleton.HideGuideLine();
        }
    }

    private Vector3 ToFinish() => selectFinishLine ? selectFinishLine.Transform.Position - Player.position : Vector3.Zero;

    private List<Vector3> PlacesOf(string child) =>
        Transform.Find(child) is { } places ? [.. places.CopyChildren().Select(static place => place.Position)] : [];

    private void OnTutorialPlayerExitPk(TutorialPlayerExitPk result)
    {
        // The duel of another lesson is not its affair.
        if (!running || !ReferenceEquals(result.other, AICar))
        {
            return;
        }

        OnExit();
        if (result.playerWin)
        {
            Core.Event.Invoke(new TutorialStepSuccess(this));
        }
        else
        {
            Core.Event.Invoke(new TutorialStepFailed(this));
        }
    }
}
