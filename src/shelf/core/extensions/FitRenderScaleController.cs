using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Core.Utils;

/// <summary>Draws one camera at full size while all others follow the graphics settings.</summary>
public sealed class FitRenderScaleController : Component
{
    private Camera? m_targetCamera;

    protected override void OnEnabled()
    {
        m_targetCamera = GetComponent<Camera>();
        SetScale(1);
    }

    protected override void OnDisabled() => SetScale(0);

    /// <summary>0 goes back to the scale of all.</summary>
    private void SetScale(float scale)
    {
        if (m_targetCamera)
        {
            m_targetCamera.RenderScale = scale;
        }
    }
}
