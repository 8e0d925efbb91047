/*
 * Loads one foliage file with its plant template, then hands the plants near the camera to the
 * renderer each frame. Prepare reads the file, makes a switched-off copy of the template and lets
 * Arrange put the patches into the order of the hierarchy. Update culls that hierarchy, gathers
 * places from the patches it finds and registers them under the file's name. Until Arrange has set
 * the hierarchy Update does nothing, and OnClean takes it away again.
 */
using System.Numerics;
using Tovan.Core.BVH;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;
using Tovan.SceneObjectSystem;
using Tovan.SceneObjectSystem.Proto;
using Tovan.Vantorra.World;
using SceneObject = Tovan.Engine.SceneObject;

namespace Tovan.Vantorra.FoliageRenderSystem;

/// <summary>The plants of one foliage file: each frame those in view go to the renderer.</summary>
internal sealed class BinFileFoliageProvider(InstancedRenderer renderer, string dataFile, IAssetsManager assetsManager, DrawOptions detailOptions) : FoliageRenderDataProvider
{
    private const string TemplateFolder = "Assets/Vantorra/Art/";
    private const string TemplateExtension = ".prefab";

    private readonly List<int> _cullRes = [];
    private readonly List<Draw> _drawList = [];
    private readonly List<Matrix4x4> _instanceData = [];
    private SceneObject? _foliageTemplate;
    /// <summary>
    /// Prepare sets it once and Update passes the same object each frame: MeshCache compares it by
    /// reference and would rebuild its meshes for a new one.
    /// </summary>
    private RenderParams _renderParams = new();
    private LinearBVH? _bvh;
    private FoliageData[]? _foliageDataArray;
    /// <summary>
    /// Set when Update registers plants, so that losing sight of them unregisters once and not
    /// every frame.
    /// </summary>
    private bool _isDrawn;

    public override string GetProviderKey() => dataFile;

    public override async GameTask<bool> Prepare()
    {
        TextAsset? file = await assetsManager.LoadAsync<TextAsset>(dataFile);
        if (!file)
        {
            throw new FileNotFoundException($"There is no foliage file '{dataFile}'.");
        }

        // Taken before the asset is released; the parsing in the background then needs only these
        // bytes.
        byte[] bytes = file.Bytes;
        assetsManager.ReleaseAsset(file);
        SceneDetails details = await GameTask.InBackground(() => SceneFiles.Read<SceneDetails>(bytes));
        string template = TemplateFolder + details.PrefabPath + (details.PrefabPath!.EndsWith(TemplateExtension, StringComparison.Ordinal) ? "" : TemplateExtension);
        SceneObject original = await assetsManager.LoadAsync<SceneObject>(template) ?? throw new FileNotFoundException($"There is no plant '{template}'.");
        _foliageTemplate = SceneObject.Instantiate(original, renderer.Transform);
        // The copy supplies meshes and materials and must not appear itself. MeshCache therefore
        // searches inactive objects too.
        _foliageTemplate.SetActive(false);
        _renderParams = new RenderParams { Material = _foliageTemplate.GetComponent<MeshRenderer>()?.Material };
        if (_foliageDataArray is not null)
        {
            Kernel.Log.Error("BinFileFoliageProvider 可能有内存泄漏，请检查!");
            return false;
        }

        if (details.DetailsList is not { Length: > 0 } patches)
        {
            Kernel.Log.Error("植被文件 {0} 数据为空", dataFile);
            return false;
        }

        await Arrange(patches!);
        return true;
    }

    public override void Update(float deltaTime)
    {
        if (Camera.Main is not { } camera || _bvh is null)
        {
            return;
        }

        _cullRes.Clear();
        _bvh.FrustumCulling(camera, detailOptions.maxDrawDistance, _cullRes, out int patches, expandRange: true);
        if (patches == 0)
        {
            if (_isDrawn)
            {
                // Else the last meadow would stay in the picture.
                renderer.Unregister(dataFile);
                _isDrawn = false;
            }

            return;
        }

        // The renderer may still hold this very list from the last Register, so it is refilled and
        // registered again within the same call.
        _instanceData.Clear();
        CombineDrawBasedOnDistanceJob thinning = new(camera.Transform.Position, detailOptions, _foliageDataArray!, _instanceData);
        foreach (int node in _cullRes)
        {
            ref readonly LBVHTreeNode found = ref _bvh.flatTreeList[node];
            // Both ends belong to the run: a node with first 4 and last 6 gives patches 4, 5 and 6
            // of the sorted array.
            for (int patch = found.first; patch <= found.last; patch++)
            {
                // With the default distances, 10 plants at 100 m give their first 5, while 3
                // plants at 200 m give 1, because 3 / 4 comes to 0 and is raised.
                thinning.Execute(patch);
            }
        }

        Draw.AddToDrawList(_foliageTemplate!, _drawList, _instanceData, _renderParams, detailOptions, Matrix4.Identity);
        renderer.Register(dataFile, _drawList);
        _isDrawn = true;
    }

    public override void OnClean()
    {
        renderer.Unregister(dataFile);
        _bvh?.Dispose();
        _bvh = null;
        _foliageDataArray = null;
        _instanceData.Clear();
        EngineObject.Destroy(_foliageTemplate);
    }

    /// <summary>Grass behind a house is dark: see <see cref="InstancedDraws.Add"/>.</summary>
    private static Matrix4x4 Shaded(Matrix4x4 place, ShadeField? shades) =>
        place with { M44 = shades?.SunPast(place.Translation + new Vector3(0, 0.4f, 0), 1) ?? 1 };

    /// <summary>Puts the patches into the order of the hierarchy, so that a node names a run of them.</summary>
    private async GameTask Arrange(TerrainPatchDetails[] patches)
    {
        Dictionary<int, TerrainPatchDetails> byId = [];
        List<BVHObject> boxes = new(patches.Length);
        foreach (TerrainPatchDetails patch in patches)
        {
            byId.Add(patch.IdInScene, patch);
            boxes.Add(new BVHAABBObject(patch.AABBCenter - patch.AABBExtents, patch.AABBCenter + patch.AABBExtents) { IdInScene = patch.IdInScene });
        }

        LinearBVH hierarchy = new(boxes, MortonCodeType.Bit32_2D);
        // The light is read before the work moves to the background. Without a main light this is
        // null and each plant gets a shade of 1.
        Vector3? toSun = Light.Main is { } sun && sun ? -sun.Transform.Forward : null;
        FoliageData[] sorted = await GameTask.InBackground(() =>
        {
            hierarchy.Build();
            ShadeField? shades = toSun is { } direction ? WorldLand.Land.ShadesFor(direction) : null;
            FoliageData[] data = new FoliageData[patches.Length];
            for (int i = 0; i < data.Length; i++)
            {
                // Slot i takes the patch of the i-th sorted box, so that first and last of a node
                // index this array directly. The order exists only once Build has run.
                TerrainPatchDetails patch = byId[((BVHAABBObject)hierarchy.GetPrimitiveBySortedIndex(i)).IdInScene];
                data[i] = new FoliageData(
                    Array.ConvertAll(patch.LocalToWorldMtxs ?? [], place => Shaded(place.ToNumerics(), shades)), new Bounds(patch.AABBCenter, patch.AABBExtents), patch.IdInScene);
            }

            return data;
        });
        // The array is set before the hierarchy, because Update tests only the hierarchy and then
        // relies on the array.
        _foliageDataArray = sorted;
        _bvh = hierarchy;
    }
}
