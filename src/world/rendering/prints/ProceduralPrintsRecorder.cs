/*
 * Adds the target's position and Z Euler angle to the generator on the same object each frame and
 * rebuilds its mesh, after OnStarted has found that generator and emptied it of points.
 */
using Tovan.Engine;

/// <summary>Leaves the track of any moving object.</summary>
public sealed class ProceduralPrintsRecorder : Component
{
    public ProceduralPrintsMeshGenerator? Generator { get; private set; }

    public Transform? RecordTarget { get; set; }

    protected override void OnStarted()
    {
        Generator = GetComponent<ProceduralPrintsMeshGenerator>();
        Generator!.ClearPoints();
    }

    protected override void OnFrame()
    {
        if (RecordTarget)
        {
            Generator!.Add(RecordTarget.Position, RecordTarget.EulerAngles.Z);
            Generator.GenerateMesh();
        }
    }
}
