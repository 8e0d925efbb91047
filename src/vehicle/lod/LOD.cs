using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <summary>One level as authors set it up: it shows while the camera is nearer than this.</summary>
[ContentRecord]
public struct LOD(float distance, MeshRenderer[] renderers)
{
    public float distanceFromCamera = distance;
    public MeshRenderer[] renderers = renderers;
}
