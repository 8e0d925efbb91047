/*
 * Smooths the drawing of an object that physics moves. The pose after each step goes into a ring
 * of two; OnFrame then shows a blend of both, weighted by InterpolationFactorController.Factor.
 * Once the frame is drawn the newest true pose is put back, so that the next step goes on from
 * there and not from the blend.
 */
using System.Collections;
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.StateSync;

/// <summary>Draws an object that moves in physics steps between its last two poses, and gives it its true pose back afterwards.</summary>
[CallbackOrder(Frame = ORDER_EXECUTION)]
public sealed class InterpolationObjectController : Component
{
    public const int ORDER_EXECUTION = -1001;

    private readonly TransformData[] _transforms = new TransformData[2];
    /// <summary>
    /// Place of the newest pose; the other entry holds the one before it.
    /// </summary>
    private int _index;

    public void BeforeFixedUpdate() => RestoreActualTransform();

    public void AfterFixedUpdate() => SaveActualTransform();

    protected override void OnEnabled()
    {
        // Both entries get the present pose, so the first frames do not blend from where the
        // object was before it was disabled.
        ResetTransforms();

        // Routines end with their object's activity, so each enabling starts them anew.
        StopAllRoutines();
        StartRoutine(Repeat(static () => GameTask.AfterDrawing(), RestoreActualTransform));
        StartRoutine(Repeat(static () => GameTask.EndOfStep(), SaveActualTransform));
    }

    protected override void OnFrame() => SetInterpolatedTransform();

    private static IEnumerator Repeat(Func<GameTask> wait, Action then)
    {
        while (true)
        {
            yield return wait();
            then();
        }
    }

    private void ResetTransforms()
    {
        _index = 0;
        Array.Fill(_transforms, TransformData.Of(Transform));
    }

    private void SaveActualTransform()
    {
        // The index moves first, so the older pose is overwritten and the newest becomes the older
        // one.
        _index = NextIndex();
        _transforms[_index] = TransformData.Of(Transform);
    }

    private void RestoreActualTransform()
    {
        TransformData actual = _transforms[_index];
        Transform.LocalPosition = actual.position;
        Transform.LocalScale = actual.scale;
        Transform.LocalRotation = actual.rotation;
    }

    private void SetInterpolatedTransform()
    {
        TransformData newer = _transforms[_index];
        TransformData older = _transforms[NextIndex()];
        // The clamp keeps the object from being drawn beyond its newest pose. With steps at 0.02
        // and 0.04 and a frame at 0.05 the factor is 0.5, halfway between the two poses.
        float fraction = Math.Clamp(InterpolationFactorController.Factor, 0, 1);
        Transform.LocalPosition = Vector3.Lerp(older.position, newer.position, fraction);
        Transform.LocalRotation = Rotations.Slerp(older.rotation, newer.rotation, fraction);
        Transform.LocalScale = Vector3.Lerp(older.scale, newer.scale, fraction);
    }

    private int NextIndex() => _index == 0 ? 1 : 0;
}
