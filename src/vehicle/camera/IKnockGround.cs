namespace Tovan.Vantorra.Car;

/// <summary>A camera that shakes when the car's body strikes the ground.</summary>
public interface IKnockGround
{
    /// <summary>No hard strike is playing yet.</summary>
    bool IsCanCameraSevere { get; }

    bool IsKnockGround(out float totalAngle, out bool isRight, out bool isFront);

    void ChangeKnockGroundGrade(KnockGroundGrade grade, float totalAngle, bool isRight, bool isFront);
}
