/*
 * Looks up the generator each frame and hands its current mesh to the MeshRenderer; both must sit
 * on this object.
 */
using Tovan.Engine;
using Tovan.Engine.Picture;

/// <summary>Shows a track as an ordinary mesh.</summary>
public sealed class ProceduralPrintsVisuallizer : Component
{
    public ProceduralPrintsMeshGenerator? Generator { get; private set; }

    protected override void OnFrame()
    {
        Generator = GetComponent<ProceduralPrintsMeshGenerator>();
        GetComponent<MeshRenderer>()!.Mesh = Generator!.Mesh;
    }
}
