using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Picture;

namespace QaviFramework;

/// <summary>Blurs what its camera sees, wider with each round.</summary>
public sealed class QaviCameraGaussianBlur : Component
{
    private readonly List<Pass> _passes = [];

    /// <summary>Rounds, each across and down; read when the component is switched on.</summary>
    public int iterations { get; set; } = 3;

    /// <summary>How much wider each round looks than the one before.</summary>
    public float blurSpread { get; set; } = 0.6f;

    /// <summary>Pixels that count as one.</summary>
    public int downSample { get; set; } = 2;

    protected override void OnEnabled()
    {
        for (int i = 0; i < iterations; i++)
        {
            _passes.Add(new Pass(this, i, Vector2.UnitX));
            _passes.Add(new Pass(this, i, Vector2.UnitY));
        }

        ScreenFeatures.All.AddRange(_passes);
    }

    protected override void OnDisabled()
    {
        ScreenFeatures.All.RemoveAll(feature => feature is Pass pass && _passes.Contains(pass));
        _passes.Clear();
    }

    /// <summary>One way of one round.</summary>
    private sealed class Pass(QaviCameraGaussianBlur blur, int round, Vector2 way) : ScreenFeature
    {
        private readonly Material _material = new("soften");

        public override Material? MaterialFor(Camera camera)
        {
            if (camera.SceneObject != blur.SceneObject)
            {
                return null;
            }

            Vector2 step = way * (1 + (round * blur.blurSpread)) * Math.Max(1, blur.downSample) / camera.PixelSize;
            _material.SetVector("uStep", new Vector4(step, 1, 0));
            return _material;
        }
    }
}
