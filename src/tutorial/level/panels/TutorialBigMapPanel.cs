using System.Numerics;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Vantorra.Logic.Tutorial;

namespace Tovan.Vantorra.Tutorial;

/// <summary>The valley of the lessons from above. It shows one part of the world and does not move.</summary>
public sealed partial class TutorialBigMapPanel
{
    private const string Picture = "Assets/Vantorra/BundleResources/Guide/Sprites/Bigmap.png";
    private const float FirstZoom = 0.7f;
    private const float ZoomStep = 0.2f;

    /// <summary>Metres from edge to edge.</summary>
    private const float _realWorldSize = 10_000;

    private static readonly Vector3 s_valley = new(935, 0, 2247);

    private Vector2 _size;

    private RectTransform Sheet => u_ComRectTransform_FullMapRuntime;

    private static TutorialGameManager Level => TutorialGameManager.Singleton;

    public void AlignViewportCenterWithWordPos(Vector3 pos) => Sheet.LocalPosition = -ToSheet(pos) * Sheet.LocalScale;

    protected override void Initialize()
    {
        u_ComSlider_ZoomSlider.Changed.Add(Land.ZoomTo);
        BtnLocateMe.Clicked.Add(OnLocateMe);
        this.Listen(EventName.UpdateSafeAreaCircle, OnUpdateSafeAreaCircle);
        this.Listen(EventName.ShowSafeAreaCircle, CircleMaskRectTransform.SceneObject.SetActive);
        FullMapRuntimeMinimapRenderer.Camera = Level.BigmapCamera;
    }

    protected override void OnEnable() => ShowCamera(true);

    protected override void OnDisable() => ShowCamera(false);

    protected override GameTask<bool> OnOpen()
    {
        InitBigMapSprite().Forget();
        return GameTask.FromResult(true);
    }

    protected override void OnEventBigmapZoomAction(bool p1) => u_ComSlider_ZoomSlider.Value = MathEx.Clamp01(u_ComSlider_ZoomSlider.Value + (p1 ? ZoomStep : -ZoomStep));

    protected override void OnEventCloseBigmapAction()
    {
        if (Kernel.Inst.GetModule<INewbieGuideManager>() is not { InMinimapTutorial: true })
        {
            Close();
        }
    }

    private static void ShowCamera(bool isShown)
    {
        if (TutorialGameManager.SingletonNullable is { } level && level.BigmapCamera)
        {
            level.BigmapCamera.SceneObject.SetActive(isShown);
        }
    }

    private async GameTask InitBigMapSprite()
    {
        // Measured once its place on the screen is known.
        await GameTask.NextFrame(DestroyToken);
        _size = Sheet.Rect.Size;
        u_ComSlider_ZoomSlider.Value = FirstZoom;
        Land.ZoomTo(FirstZoom);
        Land.ScrollsAcross = Land.ScrollsDown = false;
        AlignViewportCenterWithWordPos(s_valley);
        u_ComSlider_ZoomSlider.Transform.Parent!.SceneObject.SetActive(false);
        BtnLocateMe.SceneObject.SetActive(false);
        if (await Kernel.Inst.Assets!.LoadAsync<Sprite>(Picture) is { } picture && FullMapRuntimeMinimapRenderer)
        {
            FullMapRuntimeMinimapRenderer.Background = picture;
        }
    }

    private Vector3 ToSheet(Vector3 pos) => new(pos.X / _realWorldSize * _size.X, pos.Z / _realWorldSize * _size.Y, 0);

    private void OnLocateMe()
    {
        if (u_ComSlider_ZoomSlider.Value > 0)
        {
            AlignViewportCenterWithWordPos(Level.Player.Car.RB.Position);
        }
    }

    private void OnUpdateSafeAreaCircle(Vector3 center, float radius)
    {
        CircleMaskRectTransform.SceneObject.SetActive(true);
        Vector3 place = ToSheet(center);
        CircleMaskRectTransform.LocalPosition = place;
        CircleMaskRectTransform.SizeDelta = new Vector2(_size.X / _realWorldSize * radius * 2);
        CircleRectTransform.LocalPosition = -place;
    }
}
