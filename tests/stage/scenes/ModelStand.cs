/*
 * Shows a slowly turning car inside a panel of the interface. Create puts the component on the
 * panel's image and calls Build, which sets up the car, a light and a camera that draws into a
 * texture shown by that image. After that each late frame fits the texture to the panel and turns
 * the car, while dragging changes the same angle.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
using Tovan.Vantorra.Car.Models;

namespace Tovan.Stage.Scenes;

/// <summary>A car far away from everything, shown in a panel by a camera of its own; dragging turns it.</summary>
public sealed class ModelStand : Component, IDrag
{
    /// <summary>
    /// The size is a mere start; each late frame fits it to the panel.
    /// </summary>
    private readonly RenderTexture _picture = new(16, 16);
    private RawImage _image = null!;
    private SceneObject _model = null!;
    private float _turn = 148;

    public static void Create(RawImage image)
    {
        ModelStand stand = image.SceneObject.AddComponent<ModelStand>();
        // Must be set before Build, which hands it the texture.
        stand._image = image;
        stand.Build();
    }

    /// <summary>
    /// A drag of 100 to the right takes 40 degrees off the angle.
    /// </summary>
    public void OnDrag(PointerEvent pointer) => _turn -= pointer.Delta.X * 0.4f;

    protected override void OnLateFrame()
    {
        // Twice as fine as the panel: shrinking smooths the edges.
        _picture.Resize((int)(_image.Rect.Width * Canvas.Scale * 2), (int)(_image.Rect.Height * Canvas.Scale * 2));
        // Six degrees a second, a full turn a minute, in unscaled time, so it goes on when the
        // game's time is slowed or stopped.
        _turn += Clock.UnscaledDeltaTime * 6;
        _model.Transform.EulerAngles = new Vector3(0, _turn, 0);
        // The image keeps the same texture while its content changes, so the canvases have to be
        // told.
        Canvases.MarkPictureChanged();
    }

    private void Build()
    {
        Vector3 place = new(-10_000, -10_000, 0);
        _model = Part("meshes/car/Rover", "materials/Painted", null, place);
        foreach (Vector3 wheel in CarShape.WheelPlaces)
        {
            // Wheels hang under the body, so turning the body carries them along.
            Part("meshes/car/Wheel", "materials/Wheel", _model, wheel);
        }

        SceneObject sun = new("Stand light");
        sun.AddComponent<Light>();
        sun.Transform.EulerAngles = new Vector3(38, 30, 0);
        SceneObject eye = new("Stand camera");
        Camera camera = eye.AddComponent<Camera>();
        camera.Target = _picture;
        camera.Clear = CameraClear.Colour;
        camera.Background = new Colour(0.05f, 0.08f, 0.095f);
        camera.FieldOfView = 28;
        eye.Transform.Position = place + new Vector3(0, 3.2f, -13);
        eye.Transform.LookAt(place + new Vector3(0, 0.75f, 0));
        _image.Texture = _picture;
        _image.IgnoresAlpha = true;
    }

    private static SceneObject Part(string mesh, string material, SceneObject? under, Vector3 place)
    {
        SceneObject part = new(mesh);
        // Without a parent, the local position set next is the place in the world.
        part.Transform.SetParent(under is null ? null : under.Transform, keepWorldPose: false);
        part.Transform.LocalPosition = place;
        MeshRenderer renderer = part.AddComponent<MeshRenderer>();
        renderer.Mesh = Assets.Load<Mesh>(mesh);
        renderer.Material = Assets.Load<Material>(material);
        return part;
    }
}
