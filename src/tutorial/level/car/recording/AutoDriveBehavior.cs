using System.Numerics;
using Tovan.Engine;

namespace Vantorra.Logic.Tutorial;

/// <summary>One thing that a scripted driver does; its kind says which of the fields count.</summary>
[ContentRecord]
public struct AutoDriveBehavior
{
    public EAutoDriveBehaviorType type;
    public Vector3 position;
    public Quaternion rotation;

    /// <summary>As a <see cref="RecordEventTrigger"/> names it.</summary>
    public string eventName;

    /// <summary>Seconds.</summary>
    public float waitTime;

    public float steer;
    public float acceleration;
}
