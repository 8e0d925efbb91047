using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The mark on a goal: a car that this client steers arrives by touching it.</summary>
public sealed class DestinationItem : InteractItem
{
    /// <summary>Metres.</summary>
    private const float Reach = 20;

    private const double SecondsBetweenLooks = 1;

    private readonly LightBeam _beam = new();
    private CapsuleCollider? _capsuleCollider;
    private double refreshTimeStamp;

    public override EInteractItem ItemType => EInteractItem.Destination;

    [Transient]
    public IPkData? PkData { get; set; }

    [Transient]
    public FinalDuelInfoModelData? FinalDuelInfoModelData { get; set; }

    /// <summary>Floats above the goal and faces the car.</summary>
    public Transform? Title { get; set; }

    public Transform? Beam { get; set; }

    /// <summary>Degrees of half the beam's width.</summary>
    public float HorizontalViewAngle { get; set; } = 0.5f;

    /// <summary>Metres by which the beam ends below its label.</summary>
    public float VerticalViewOffset { get; set; } = -100;

    /// <summary>The race concerns the player, or whom he watches.</summary>
    [Transient]
    public bool IsSeen { get; private set; }

    /// <summary>He has arrived: nothing leads him back here, though others may still be on their way.</summary>
    [Transient]
    public bool IsReached { get; private set; }

    private bool IsOpen => PkData is { isOver: false } || FinalDuelInfoModelData is not null;

    /// <summary>A car has arrived. Whether it counts is for the race to say.</summary>
    public override void ShowInteraction(CarController? car) => Kernel.Event.Invoke(GameplayEvent.REQ_SUBMIT_DUEL_RESULT, new OpaqueActionModel.DuelRequestData
    {
        PKMatchID = PkData?.id ?? 0,
        Uid = car.Uid(),
        finishTimestamp = TimeUtil.GetServerTimestamp(),
    });

    public override void HideInteraction(CarController? car)
    {
    }

    public void SetChildActive(bool active)
    {
        for (int i = 0; i < Transform.ChildCount; i++)
        {
            Transform.GetChild(i).SceneObject.SetActive(active);
        }
    }

    /// <summary>Who is concerned sees the goal; who races, or is watched racing, can reach it.</summary>
    public void RefreshData()
    {
        IsSeen = FinalDuelInfoModelData is not null;
        bool isRaced = IsSeen;
        if (PkData is { } duel)
        {
            PlayerModelData? player = DataUtils.CurPlayerData;
            isRaced = player is not null && duel.ContainsUid(player.Uid);
            IsSeen = isRaced || (player is not null && DataUtils.GameMode.ToPlayMode() != PlayMode.Team && duel.InvolvesUid(player.Uid));
        }

        if (_capsuleCollider)
        {
            _capsuleCollider.Enabled = isRaced;
        }

        SetChildActive(IsSeen);
        if (_waypoint)
        {
            _waypoint.UpdateWaypointUIInfo();
        }
    }

    private void LookWhoArrives()
    {
        bool wasReached = IsReached;
        IsReached = DataUtils.CurPlayerData is { } driver && (PkData?.HasArrived(driver.Uid) ?? FinalDuelInfoModelData!.FinalDuelComplete(driver.Uid));
        if (!IsReached || wasReached)
        {
            return;
        }

        // The maps forget the way, too.
        if (PkData is { } duel)
        {
            Kernel.Event.Invoke(GameplayEvent.UI_HideDuelDestination, duel);
        }
        else
        {
            Kernel.Event.Invoke(GameplayEvent.UI_HideFinalDuelDestination, FinalDuelInfoModelData!);
        }
    }

    private void Close()
    {
        SetChildActive(false);
        if (IsSeen)
        {
            IsSeen = false;
            _waypoint?.UpdateWaypointUIInfo();
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _capsuleCollider = GetComponent<CapsuleCollider>();
        if (_capsuleCollider)
        {
            _capsuleCollider.Radius = Reach;
        }
    }

    protected override void OnFrame()
    {
        if (PlayManager.Ins is null || DataUtils.IsGameOver() || !IsOpen)
        {
            Close();
            return;
        }

        if (Clock.Time - refreshTimeStamp > SecondsBetweenLooks)
        {
            refreshTimeStamp = Clock.Time;
            RefreshData();
        }

        LookWhoArrives();
        if (Title && DataUtils.CurPlayerData?.GetCar() is { } followed)
        {
            Title.Rotation = Rotations.FromEuler(0, followed.LogicTransform.EulerAngles.Y, 0);
        }

        if (Beam)
        {
            _beam.Scale(Beam, Transform.Position, LabelOf(_waypoint), HorizontalViewAngle, VerticalViewOffset);
        }
    }
}
