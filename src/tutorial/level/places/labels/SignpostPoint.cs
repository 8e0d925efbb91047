using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.Tutorial;

/// <summary>Marks a place of the lessons with a label that stands in the world and says how far it is.</summary>
public sealed class SignpostPoint : Component
{
    /// <summary>Metres for each unit of the label.</summary>
    private const float SheetScale = 0.01f;

    /// <summary>What the label is a copy of.</summary>
    public SceneObject? Prefab;

    // Metres: where the label is smallest, and from where on it is gone.
    public float MinDistance = 50;
    public float MaxDistance = 150;

    public float MinScale = 3;
    public float MaxScale = 6;

    private Canvas? _canvas;

    [Transient]
    public SignpostUI? UI { get; set; }

    [Transient]
    public Camera? TargetCamera { get; private set; }

    /// <summary>Metres to the camera on the map.</summary>
    public float Distance { get; private set; }

    public Canvas OwnCanvas => _canvas ??= MakeCanvas();

    public void CreateUI()
    {
        if (Prefab && SceneObject.Instantiate(Prefab, OwnCanvas.Transform).GetComponent<SignpostUI>() is { } label)
        {
            label.SetSignpostPoint(this);
            OwnCanvas.SceneObject.SetActive(true);
        }
    }

    public void DestroyUI()
    {
        Destroy(UI.OrNone()?.SceneObject);
        UI = null;
        _canvas.OrNone()?.SceneObject.SetActive(false);
    }

    protected override void OnStarted() => TargetCamera = Camera.Main;

    protected override void OnEnabled() => UI.OrNone()?.SceneObject.SetActive(true);

    protected override void OnDisabled() => UI.OrNone()?.SceneObject.SetActive(false);

    protected override void OnDestroyed() => DestroyUI();

    protected override void OnFrame()
    {
        if (!UI)
        {
            CreateUI();
        }

        if (TargetCamera.OrNone() is { } camera)
        {
            Distance = Vectors.Flat(Transform.Position - camera.Transform.Position).Length();
        }
    }

    private Canvas MakeCanvas()
    {
        Canvas canvas = new SceneObject("SignpostCanvas").AddComponent<Canvas>();
        canvas.Space = CanvasSpace.World;
        canvas.Rect.SizeDelta = new Vector2(Canvas.DesignWidth, Canvas.DesignHeight);
        canvas.Transform.LocalScale = new Vector3(SheetScale);
        canvas.Transform.SetPose(Transform.Position, Transform.Rotation);
        return canvas;
    }
}
