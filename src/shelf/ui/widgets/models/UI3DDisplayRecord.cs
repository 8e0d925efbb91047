using Tovan.Engine;
using Tovan.Engine.Picture;

namespace QaviFramework;

/// <summary>Remembers how a renderer was before a display showed it, and puts that back when it leaves.</summary>
public sealed class UI3DDisplayRecord : Component
{
    private int m_Layer;
    private bool m_Visible;
    private MeshRenderer? m_AttachRenderer;
    private UI3DDisplayCamera? m_ShowCamera;

    internal void Initialize(MeshRenderer renderer, UI3DDisplayCamera displayCamera)
    {
        m_AttachRenderer = renderer;
        m_ShowCamera = displayCamera;
        m_Layer = renderer.SceneObject.Layer;
        m_Visible = renderer.Enabled;
    }

    protected override void OnParentChanged()
    {
        if (!m_ShowCamera || !Transform.IsChildOf(m_ShowCamera.Transform))
        {
            Destroy(this);
        }
    }

    protected override void OnDestroyed()
    {
        if (m_AttachRenderer)
        {
            m_AttachRenderer.Enabled = m_Visible;
            SceneObject.Layer = m_Layer;
        }
    }
}
