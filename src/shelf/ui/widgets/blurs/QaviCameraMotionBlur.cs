using Tovan.Engine;
using Tovan.Engine.Picture;

namespace QaviFramework;

/// <summary>Lets what moves before its camera leave a trail.</summary>
public sealed class QaviCameraMotionBlur : Component
{
    private Trail? _trail;

    /// <summary>How much of the frames before is kept, 0 to 1.</summary>
    public float blurAmount { get; set; } = 0.5f;

    protected override void OnEnabled()
    {
        _trail = new Trail(this);
        ScreenFeatures.All.Add(_trail);
    }

    protected override void OnDisabled()
    {
        ScreenFeatures.All.Remove(_trail!);
        DestroyNow(_trail!.Memory);
        _trail = null;
    }

    private sealed class Trail(QaviCameraMotionBlur blur) : ScreenFeature
    {
        private readonly Material _material = new("trails");
        private (int, int) _size;

        public override RenderTexture Memory { get; } = new(1, 1, wide: true) { Name = "Trail" };

        public override Material? MaterialFor(Camera camera)
        {
            if (camera.SceneObject != blur.SceneObject)
            {
                return null;
            }

            // Nothing to remember yet, or of another size: the trail begins with this frame.
            bool isNew = _size != (Memory.Width, Memory.Height) || Memory.Width == 1;
            _size = (Memory.Width, Memory.Height);
            _material.SetTexture("uBefore", Memory);
            _material.SetFloat("_BlurAmount", isNew ? 1 : 1 - Math.Clamp(blur.blurAmount, 0, 0.98f));
            return _material;
        }
    }
}
