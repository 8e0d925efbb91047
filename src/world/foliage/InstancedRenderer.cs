/*
 * Holds the registered plants by provider id and draws them late in the frame, if there is a
 * camera. Register turns a provider's draws into pooled batches and replaces its earlier ones;
 * Unregister sends them back to the pools. The batches are static, as is the single instance that
 * Instance finds or makes. Disabling the component empties the registrations, and providers still
 * being updated fill them again.
 */
using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.FoliageRenderSystem;

/// <summary>Draws what the providers have registered, after all updates of the frame.</summary>
[CallbackOrder(Late = LastOfAll)]
public sealed class InstancedRenderer : Component
{
    private const int LastOfAll = 10_000;

    /// <summary>Instanced draws of this frame.</summary>
    public static int drawCalls;

    private static readonly ObjectPool<DrawMeshInstancedLOD> s_poolDrawMeshInstancedLOD = new(256);
    private static readonly ObjectPool<DrawMeshInstanced> s_poolDrawMeshInstanced = new(512);
    private static readonly Dictionary<string, List<DrawMeshInstanced>> instancedBatches = [];
    private static InstancedRenderer? s_instance;

    /// <summary>
    /// Returning a list returns its batches, and each batch in turn returns its meshes to their
    /// pool.
    /// </summary>
    private readonly ObjectListPool<List<DrawMeshInstanced>, DrawMeshInstanced> poolBatches = new(s_poolDrawMeshInstanced);
    private Camera? _drawCamera;

    /// <summary>Found in the loaded scenes, else made.</summary>
    public static InstancedRenderer Instance
    {
        get
        {
            if (!s_instance)
            {
                s_instance = SceneObject.FindComponent<InstancedRenderer>();
            }

            if (!s_instance)
            {
                SceneObject holder = new("Instanced Renderer");
                KeepAcrossScenes(holder);
                s_instance = holder.AddComponent<InstancedRenderer>();
            }

            return s_instance;
        }
    }

    public static bool HasInstance => s_instance;

    public static ObjectPool<DrawMeshInstancedLOD> PoolDrawMeshInstancedLOD => s_poolDrawMeshInstancedLOD;

    /// <summary>Plants that are registered now.</summary>
    internal static int InstanceCount => instancedBatches.Values.Sum(static batches => batches.Sum(static b => b.allInstances!.Count));

    public Light? sun { get; set; }

    /// <summary>Looks in place of the main camera when it is set.</summary>
    public Camera? cullingCamera { get; set; }

    public Camera? DrawCamera
    {
        get
        {
            // The culling camera is also remembered, so it stays in use after being unset until a
            // starting camera brings the main one back.
            if (cullingCamera)
            {
                _drawCamera = cullingCamera;
            }
            else if (!_drawCamera && Camera.Main is { } main)
            {
                _drawCamera = main;
            }

            return _drawCamera;
        }
    }

    /// <summary>Takes the place of what the provider had drawn before, and empties the list.</summary>
    public void Register(string id, List<Draw> drawList)
    {
        // Sends the old list back first; overwriting the entry alone would lose its batches to the
        // pools.
        Unregister(id);
        List<DrawMeshInstanced> batches = instancedBatches[id] = poolBatches.GetObject();
        foreach (Draw draw in drawList)
        {
            // A draw without places makes no batch but still goes back to the pool below.
            if (draw.mtxs is { Count: > 0 } places)
            {
                DrawMeshInstanced batch = s_poolDrawMeshInstanced.GetObject();
                batch.options = draw.drawOptions;
                // The list is shared, not copied: what the provider changes in it changes what is
                // drawn.
                batch.allInstances = places;
                batch.lod0 = s_poolDrawMeshInstancedLOD.GetObject();
                // Copied, because the source list belongs to MeshCache and this one is cleared
                // when the batch is returned.
                batch.lod0.drawMesh.AddRange(draw.meshLOD0);
                InstancedToBuffers(batch, batch.lod0);
                batches.Add(batch);
            }

            Draw.drawPool.ReturnObject(draw);
        }

        // The draws are back in the pool and may be handed out again, so the caller's list must
        // not keep them.
        drawList.Clear();
    }

    public void Unregister(string id)
    {
        // An unknown id does nothing, so callers need not know whether they are registered.
        if (instancedBatches.Remove(id, out List<DrawMeshInstanced>? batches))
        {
            poolBatches.ReturnObject(batches);
        }
    }

    public void DrawAllInstanced()
    {
        foreach (List<DrawMeshInstanced> batches in instancedBatches.Values)
        {
            foreach (DrawMeshInstanced batch in batches)
            {
                batch.lod0?.Draw();
            }
        }
    }

    public void Execute() => Render();

    protected override void OnCreated() => KeepSingle();

    protected override void OnEnabled()
    {
        KeepSingle();
        // Makes the next registration read meshes, layers and shadow settings from the templates
        // again.
        MeshCache.ClearCache();
        WorldRenderer.CameraStarting += OnCameraStarting;
    }

    protected override void OnLateFrame() => Render();

    protected override void OnDisabled()
    {
        WorldRenderer.CameraStarting -= OnCameraStarting;
        foreach (List<DrawMeshInstanced> batches in instancedBatches.Values)
        {
            poolBatches.ReturnObject(batches);
        }

        instancedBatches.Clear();
    }

    protected override void OnDestroyed()
    {
        // A surplus component that is destroyed must not clear the reference to the one in use.
        if (ReferenceEquals(s_instance, this))
        {
            s_instance = null;
        }
    }

    private static void InstancedToBuffers(DrawMeshInstanced batch, DrawMeshInstancedLOD lod) => lod.instances = batch.allInstances;

    private void Render()
    {
        // Reset before the camera is tested, so that a frame without one counts 0 draws.
        drawCalls = 0;
        if (DrawCamera)
        {
            DrawAllInstanced();
        }
    }

    private void KeepSingle()
    {
        if (!s_instance)
        {
            s_instance = this;
        }
        else if (!ReferenceEquals(s_instance, this))
        {
            // The whole scene object goes, with whatever else it carries, and not just this
            // component.
            Destroy(SceneObject);
        }
    }

    private void OnCameraStarting(Camera camera) => _drawCamera = Camera.Main is { } main ? main : _drawCamera;
}
