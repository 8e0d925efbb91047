using System.Numerics;
using Tovan.Core.Utils;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>The storm's safe circle. The server tells each stage once; where the edge is now follows from its clock.</summary>
public partial class DeadZoneInfoModelData
{
    public Vector3 CurPos => IsEmpty ? default : Vector3.Lerp(PreCenter.ToVector3(), AfterCenter.ToVector3(), Closed);

    public float CurRadius
    {
        get
        {
            float before = (float)PreRadius.Value;
            return IsEmpty ? 0 : before + (((float)AfterRadius.Value - before) * Closed);
        }
    }

    /// <summary>Beyond the circle of now, where cars take damage. Height does not count.</summary>
    public bool IsStormAt(Vector3 place) => Enable && Level >= 1 && Vectors.Flat(place - CurPos).Length() > CurRadius;

    private bool IsEmpty => PreRadius == 0 && AfterRadius == 0;

    /// <summary>How much of the stage's way the edge has gone, 0 to 1.</summary>
    private float Closed
    {
        get
        {
            if (StartTimeMs == 0 && EndTimeMs == 0)
            {
                return 0;
            }

            long now = TimeUtil.GetServerTimestamp();
            return now < ContractStartTimeMs ? 0
                : now >= EndTimeMs ? 1
                : (float)(now - ContractStartTimeMs) / (EndTimeMs - ContractStartTimeMs);
        }
    }
}
