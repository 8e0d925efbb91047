/*
 * Renders one model with its own camera into a texture and shows that on a RawImage. Show makes a
 * fresh texture, takes over the model, then copies the view of a reference camera to ShowCamera.
 * Each display puts its model at a height of its own, taken from a counter that all displays
 * share. The texture lives only while the component is enabled: OnDisabled releases it and
 * OnEnabled makes it anew. A model that leaves is hidden and reported to the recycle listeners,
 * never destroyed.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace QaviFramework;

/// <summary>Shows a thing of the world within a screen, through a camera and a picture of its own. Players turn it by a drag and click its parts.</summary>
public sealed partial class UI3DDisplay : Component, IDrag, IPointerDown, IPointerUp
{
    private const string m_ShowLayerName = "Qavi3DLayer";

    /// <summary>Metres between two displays, so that none sees the other's model.</summary>
    private const float Distance = 100;

    /// <summary>
    /// Once a display reaches this height the counter starts over, which bounds how far from the
    /// origin models stand.
    /// </summary>
    private const float HighestPlace = 2147;
    private const float LeastNear = 1;
    private const float LargestFar = 100;

    private static int g_DisPlayUIIndex;

    /// <summary>
    /// Only renderers whose shadow this display turned on, so that DisableShadows leaves the
    /// model's other renderers alone.
    /// </summary>
    private readonly List<MeshRenderer> m_RenderList = [];
    /// <summary>
    /// Degrees turned by dragging, on top of ShowRotation.
    /// </summary>
    private float m_DragRotation;
    private RenderTexture? m_ShowTexture;
    private Vector3 m_ModelGlobalOffset;
    private Action<SceneObject>? m_RecycleLastAction;
    /// <summary>
    /// What a drag turns: the shown model, or in multiple mode the one under the last press.
    /// </summary>
    private SceneObject? m_DragTarge;
    private UI3DDisplayCamera? m_ShowCameraCtrl;

    public SceneObject? ShowObject { get; set; }

    /// <summary>How the model is seen: its view and its place.</summary>
    public Camera? LookCamera { get; set; }

    /// <summary>The one on the same element when not set.</summary>
    public RawImage? ShowImage { get; set; }

    public Camera? ShowCamera { get; set; }

    /// <summary>Holds the model and undoes the scale of what lies above.</summary>
    public Transform? FitScaleRoot { get; set; }

    public int ResolutionX { get; set; } = 512;

    public int ResolutionY { get; set; } = 512;

    public bool CanDrag { get; set; } = true;

    /// <summary>Degrees that a drag over sixty pixels turns.</summary>
    public float DragSpeed { get; set; } = 10;

    public Vector3 ShowOffset { get; set; }

    /// <summary>Degrees.</summary>
    public Vector3 ShowRotation { get; set; }

    public Vector3 ShowScale { get; set; } = Vector3.One;

    public Transform? ReflectionPlane { get; set; }

    /// <summary>Lets the model cast its shadow, and lies below it.</summary>
    public Transform? ShadowPlane { get; set; }

    public bool UseLookCameraColor { get; set; }

    /// <summary>Follows a camera that moves.</summary>
    public bool AutoSync { get; set; }

    public string ShowLayerName => m_ShowLayerName;

    private int ShowLayer { get; } = Layers.Number(m_ShowLayerName);

    private Quaternion BaseRotation => Rotations.FromEuler(ShowRotation);

    /// <summary>
    /// Without a model or a reference camera it logs and changes nothing. The reference camera's
    /// object is switched off, as only its settings are wanted.
    /// </summary>
    public void Show(SceneObject? showObject, Camera? lookCamera)
    {
        if (!showObject)
        {
            Log.Error("必须设置显示对象");
            return;
        }

        if (!lookCamera)
        {
            Log.Error("必须设置参考摄像机");
            return;
        }

        RenewTexture();
        // Before the camera, because the reference camera may sit inside the model, as it does for
        // Qavi3DDisplayExtend; its world pose is right only once the model has been placed.
        UpdateShowObject(showObject);
        UpdateLookCamera(lookCamera);
    }

    /// <summary>Takes the model off the display; nobody destroys it.</summary>
    public void ClearShow()
    {
        if (m_ShowCameraCtrl)
        {
            m_ShowCameraCtrl.ShowObject = null;
        }

        DisableShadows();
        // The listeners are called while ShowObject still names the leaving model.
        Recycle(ShowObject);
        ShowObject = null;
    }

    public void ResetRotation()
    {
        // Clears only what drags added; ShowRotation stays.
        m_DragRotation = 0;
        Turn();
    }

    public void SetRotation(Vector3 rotation)
    {
        // The dragged angle is kept and applied on top; call ResetRotation as well to drop it.
        ShowRotation = rotation;
        Turn();
    }

    public void SetOffset(Vector3 offset)
    {
        ShowOffset = offset;
        if (ShowObject)
        {
            // The display's own height must stay in the sum, or the model would leave its place
            // among the displays. Without a model the offset waits for the next Show.
            ShowObject.Transform.LocalPosition = m_ModelGlobalOffset + offset;
        }
    }

    public void SetScale(Vector3 scale)
    {
        ShowScale = scale;
        if (ShowObject)
        {
            ShowObject.Transform.LocalScale = scale;
        }
    }

    public void ChangeResolution(Vector2 resolution)
    {
        // A change of up to 0.01 is ignored. Otherwise the texture is replaced, with whole sides
        // of at least 1: (0, 256.6) becomes 1 by 257.
        if (Math.Abs(resolution.X - ResolutionX) > 0.01f || Math.Abs(resolution.Y - ResolutionY) > 0.01f)
        {
            ResolutionX = Math.Max(1, MathEx.RoundToInt(resolution.X));
            ResolutionY = Math.Max(1, MathEx.RoundToInt(resolution.Y));
            RenewTexture();
        }
    }

    /// <summary>Told what leaves the display.</summary>
    public void AddRecycleLastAction(Action<SceneObject> action) => m_RecycleLastAction += action;

    public void RemoveRecycleLastAction(Action<SceneObject> action) => m_RecycleLastAction -= action;

    protected override void OnCreated()
    {
        ShowImage = ShowImage ? ShowImage : GetComponent<RawImage>();
        FindCameraCtrl();
        // The first display stands at 100, the next at 200. The 22nd reaches 2200, past 2147, so
        // the counter returns to 0 and the one after it stands at 100 again.
        float height = Distance * ++g_DisPlayUIIndex;
        m_ModelGlobalOffset = new Vector3(0, height, 0);
        g_DisPlayUIIndex = height >= HighestPlace ? 0 : g_DisPlayUIIndex;
        if (MultipleTargetMode)
        {
            InitMultiple();
        }

        // With no model yet, image and camera stay off until Show turns them on.
        if (!ShowObject)
        {
            SwitchPicture(false);
        }
    }

    protected override void OnStarted()
    {
        // Shows a model and camera that were set beforehand; in multiple mode the caller has to
        // call Show.
        if (!MultipleTargetMode && ShowObject && LookCamera)
        {
            Show(ShowObject, LookCamera);
        }
    }

    protected override void OnEnabled()
    {
        // Brings the picture back after OnDisabled released the texture; a display without a model
        // needs none.
        if (ShowObject && m_ShowTexture is null)
        {
            RenewTexture();
            // RenewTexture turns on only the image, so the camera needs this.
            SwitchPicture(true);
        }
    }

    protected override void OnDisabled()
    {
        ReleaseTexture();
        SwitchPicture(false);
    }

    protected override void OnDestroyed()
    {
        ReleaseTexture();
        DisableShadows();
        if (m_ShowCameraCtrl)
        {
            m_ShowCameraCtrl.ShowObject = null;
        }
    }

    protected override void OnLateFrame()
    {
        if (AutoSync && LookCamera && ShowCamera)
        {
            // Copies the pose alone; field of view, planes and colours stay as Show took them.
            ShowCamera.Transform.SetPose(LookCamera.Transform.Position, LookCamera.Transform.Rotation);
        }
    }

    private void FindCameraCtrl()
    {
        // Called again on each Show, because ShowCamera may be set only after creation.
        if (!m_ShowCameraCtrl && ShowCamera)
        {
            m_ShowCameraCtrl = ShowCamera.SceneObject.GetOrAddComponent<UI3DDisplayCamera>();
        }
    }

    private void RenewTexture()
    {
        // Frees the old texture first, as the field below is its only owner.
        ReleaseTexture();
        m_ShowTexture = new RenderTexture(ResolutionX, ResolutionY) { Name = Name };
        if (ShowImage)
        {
            ShowImage.Texture = m_ShowTexture;
            ShowImage.Enabled = true;
        }

        if (ShowCamera)
        {
            ShowCamera.Target = m_ShowTexture;
        }
    }

    private void ReleaseTexture()
    {
        if (ShowImage)
        {
            ShowImage.Texture = null;
        }

        if (ShowCamera)
        {
            ShowCamera.Target = null;
        }

        // Image and camera have let go of the texture by now, so neither is left pointing at a
        // destroyed one.
        DestroyNow(m_ShowTexture);
        m_ShowTexture = null;
    }

    private void SwitchPicture(bool isOn)
    {
        if (ShowImage)
        {
            ShowImage.Enabled = isOn;
        }

        if (ShowCamera)
        {
            ShowCamera.Enabled = isOn;
        }
    }

    private void UpdateShowObject(SceneObject shown)
    {
        // Showing the same model again does not hide it or report it as gone.
        if (ShowObject != shown)
        {
            Recycle(ShowObject);
        }

        shown.SetActive(true);
        ShowObject = shown;
        m_DragRotation = 0;
        m_DragTarge = MultipleTargetMode ? null : shown;
        if (FitScaleRoot)
        {
            // Back to one first, so that LossyScale, read at the end, holds only the scale of what
            // lies above.
            FitScaleRoot.LocalScale = Vector3.One;
        }

        shown.Transform.SetParent(FitScaleRoot ? FitScaleRoot : Transform);
        FindCameraCtrl();
        if (!m_ShowCameraCtrl)
        {
            Log.Error("必须有 UI3DDisplayCamera 组件 请检查");
            return;
        }

        m_ShowCameraCtrl.ShowLayer = ShowLayer;
        m_ShowCameraCtrl.ShowObject = shown;
        shown.Transform.LocalRotation = BaseRotation;
        shown.Transform.LocalScale = ShowScale;
        shown.Transform.LocalPosition = m_ModelGlobalOffset + ShowOffset;
        // After the pose is set, because the planes copy the model's position and rotation.
        PlacePlanes(shown);
        if (FitScaleRoot)
        {
            // If what lies above scales by 0.5 and this element's own scale is 1, the root gets 1
            // / 0.5 = 2, and 0.5 * 2 brings the model back to 1.
            FitScaleRoot.LocalScale = Transform.LocalScale / FitScaleRoot.LossyScale;
        }
    }

    private void PlacePlanes(SceneObject shown)
    {
        if (ReflectionPlane)
        {
            ReflectionPlane.SetPose(shown.Transform.Position, shown.Transform.Rotation);
        }

        // Undoes the last model's shadows before the list is filled for this one; it runs even
        // without a shadow plane.
        DisableShadows();
        if (!ShadowPlane)
        {
            return;
        }

        ShadowPlane.SetPose(shown.Transform.Position, shown.Transform.Rotation);
        foreach (MeshRenderer renderer in shown.GetComponentsInChildren<MeshRenderer>(includeInactive: true))
        {
            // Renderers that cast a shadow already are not listed, so they keep it when the model
            // leaves.
            if (!renderer.CastsShadow)
            {
                renderer.CastsShadow = true;
                m_RenderList.Add(renderer);
            }
        }
    }

    private void UpdateLookCamera(Camera look)
    {
        look.SceneObject.SetActive(false);
        LookCamera = look;
        if (!ShowCamera)
        {
            return;
        }

        ShowCamera.IsOrthographic = look.IsOrthographic;
        ShowCamera.OrthographicSize = look.OrthographicSize;
        ShowCamera.FieldOfView = look.FieldOfView;
        // The range is held within 1 to 100: a reference camera with near 0.3 and far 1000 gives 1
        // and 100.
        ShowCamera.Near = Math.Max(look.Near, LeastNear);
        ShowCamera.Far = Math.Min(look.Far, LargestFar);
        ShowCamera.Clear = CameraClear.Colour;
        ShowCamera.Background = UseLookCameraColor ? look.Background : Colour.Clear;
        // One bit, for the display layer alone, so the rest of the world stays out of the picture.
        ShowCamera.LayerMask = 1 << ShowLayer;
        ShowCamera.Transform.SetPose(look.Transform.Position, look.Transform.Rotation);
        ShowCamera.SceneObject.SetActive(true);
        ShowCamera.Enabled = true;
    }

    private void Turn()
    {
        // Built anew from ShowRotation and the whole dragged angle rather than added to the
        // present pose, so repeated calls do not pile up.
        if (ShowObject)
        {
            // About the model's own upright axis.
            ShowObject.Transform.Rotation = BaseRotation * Quaternion.CreateFromAxisAngle(Vector3.Transform(Vector3.UnitY, BaseRotation), m_DragRotation * MathEx.DegreesToRadians);
        }
    }

    private void Recycle(SceneObject? last)
    {
        if (last)
        {
            // Hidden before the listeners hear of it, so one that puts the model back to use can
            // switch it on again. What becomes of it is up to them.
            last.SetActive(false);
            m_RecycleLastAction?.Invoke(last);
        }
    }

    private void DisableShadows()
    {
        foreach (MeshRenderer renderer in m_RenderList)
        {
            // A listed renderer may have been destroyed along with its model since.
            if (renderer)
            {
                renderer.CastsShadow = false;
            }
        }

        m_RenderList.Clear();
    }
}
