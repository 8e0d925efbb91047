using System.Numerics;

namespace Tovan.Engine.Picture;

/// <summary>Draws many copies of a mesh in this frame, for every camera, without a scene object for each.</summary>
public static class InstancedDraws
{
    /// <summary>The most that one call takes.</summary>
    public const int MostPerCall = 1023;

    private static Request[] s_requests = new Request[64];
    private static Instance[] s_instances = new Instance[1024];
    private static int s_requestCount;
    private static int s_instanceCount;

    /// <summary>Call it after all updates of the frame; it holds for this frame only.</summary>
    /// <param name="poses">For .NET's row vectors, as <see cref="Transform.LocalToWorld"/> has them. M44, which no pose needs, may tell how much sun reaches the copy: 1 is all.</param>
    /// <param name="tints">One for each pose, or none.</param>
    public static void Add(Mesh mesh, int subMesh, Material material, ReadOnlySpan<Matrix4x4> poses, ReadOnlySpan<Vector4> tints = default, int layer = Layers.Default, bool castsShadow = true)
    {
        if (!FrameLoop.IsDrawn)
        {
            return;
        }

        if (poses.Length > MostPerCall)
        {
            Log.Error($"{poses.Length} copies of '{mesh.Name}' were asked for at once; {MostPerCall} are drawn.");
            poses = poses[..MostPerCall];
        }

        if (s_requestCount == s_requests.Length)
        {
            Array.Resize(ref s_requests, s_requestCount * 2);
        }

        if (s_instanceCount + poses.Length > s_instances.Length)
        {
            Array.Resize(ref s_instances, Math.Max(s_instances.Length * 2, s_instanceCount + poses.Length));
        }

        s_requests[s_requestCount++] = new Request(mesh, subMesh, material, s_instanceCount, poses.Length, 1 << layer, castsShadow);
        for (int i = 0; i < poses.Length; i++)
        {
            s_instances[s_instanceCount++] = new Instance(poses[i], i < tints.Length ? tints[i] : Vector4.One with { W = poses[i].M44 });
        }
    }

    public static void Gather(SceneView view, DrawQueue queue)
    {
        foreach (ref readonly Request request in s_requests.AsSpan(0, s_requestCount))
        {
            if ((view.LayerMask & request.LayerBit) != 0 && (request.CastsShadow || !view.IsShadow) && request.Count > 0 && request.Mesh && request.Material)
            {
                s_instances.AsSpan(request.First, request.Count).CopyTo(queue.AddCopies(request.Mesh, request.SubMesh, request.Material, request.Count));
            }
        }
    }

    public static void Clear()
    {
        Array.Clear(s_requests, 0, s_requestCount);
        s_requestCount = 0;
        s_instanceCount = 0;
    }

    private readonly record struct Request(Mesh Mesh, int SubMesh, Material Material, int First, int Count, int LayerBit, bool CastsShadow);
}
