using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Network;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A thing to drive into: it bursts, and gold flies.</summary>
public sealed class NeutralItem : InteractItem
{
    internal const string Coins = "Assets/Vantorra/Art/VFX/Effect/Prefabs/Coins.prefab";

    /// <summary>The part of the car's speed with which the coins fly.</summary>
    private const float Push = 0.125f;

    private const float MostPush = 5;

    private CapsuleCollider? _capsuleCollider;
    private SceneObject? _model;

    public override EInteractItem ItemType => EInteractItem.Neutral;

    /// <summary>Its number in the zone; -1 while it is not in use.</summary>
    [Transient]
    public int AoiId { get; set; } = -1;

    [Transient]
    public int ConfigId { get; set; } = -1;

    [Transient]
    public float Level { get; set; }

    [Transient]
    public int NeutralIndex
    {
        get => Id;
        set => Id = value;
    }

    [Transient]
    public float HitRadius
    {
        get => Radius;
        set
        {
            Radius = value;
            if (_capsuleCollider)
            {
                _capsuleCollider.Radius = value;
            }
        }
    }

    /// <summary>Below which its look hangs.</summary>
    public Transform? ModelRoot { get; set; }

    public override void ShowInteraction(CarController? car)
    {
        if (NeutralIndex < 0)
        {
            return;
        }

        // Until the answer is here this object may stand for another thing.
        int index = NeutralIndex;
        Vector3 place = Transform.Position;
        int uid = car.Uid();
        Vector3 heading = car ? car.Transform.EulerAngles : default;
        float speed = LastInteractRigidbody ? LastInteractRigidbody.Velocity.Length() * Push : 1;
        GameLogicConnection.Inst?.RequestKillNeutral(index, uid == (DataUtils.MyData?.Uid ?? 0) ? 0 : uid, () =>
        {
            Kernel.Event.Invoke(EventName.REQ_KILL_NEUTRAL_SUCCESS, index);
            PlayCoinExplosionEffect(place, heading, speed);
        });
    }

    public override void HideInteraction(CarController? car)
    {
    }

    public void OnAddFromAOI(ObjectPool<SceneObject> models)
    {
        OnRemoveFromAOI(models);
        _model = models.Get();
        _model.Transform.SetParent(ModelRoot ? ModelRoot : Transform, keepWorldPose: false);
        _model.Transform.SetLocalPose(default, Quaternion.Identity);
    }

    public void OnRemoveFromAOI(ObjectPool<SceneObject> models)
    {
        if (_model)
        {
            models.Release(_model);
        }

        _model = null;
    }

    /// <param name="angle">The car's turn in degrees.</param>
    /// <param name="velocity">1 to 5.</param>
    public static void PlayCoinExplosionEffect(Vector3 place, Vector3 angle, float velocity)
    {
        if (Kernel.Inst.Assets?.InstantiateSync(Coins, place, Quaternion.Identity) is not { } burst)
        {
            return;
        }

        burst.SetActive(true);
        if (burst.GetComponentInChildren<ParticleEmitter>(true) is { } coins)
        {
            // They fly on the way that the car drives, and a little upwards.
            coins.Transform.Rotation = Rotations.FromEuler(-35, angle.Y, 0);
            coins.Speed *= Math.Clamp(velocity, 1, MostPush);
            coins.Play();
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _capsuleCollider = GetComponent<CapsuleCollider>();
    }
}
