using Tovan.Engine;
using Tovan.Engine.Picture;

namespace QaviFramework;

/// <summary>On the camera of a model display: moves what is shown to the layer that only this camera draws, and back.</summary>
public sealed class UI3DDisplayCamera : Component
{
    private SceneObject? m_ShowObject;
    private int m_ShowLayer;

    internal SceneObject? ShowObject
    {
        get => m_ShowObject ? m_ShowObject : null;
        set
        {
            if (m_ShowObject && m_ShowObject != value)
            {
                SetLayer(m_ShowObject.Transform, Layers.Default);
            }

            m_ShowObject = value;
            SetupShown();
        }
    }

    internal int ShowLayer
    {
        get => m_ShowLayer;
        set
        {
            if (m_ShowLayer != value)
            {
                m_ShowLayer = value;
                SetupShown();
            }
        }
    }

    public void SetupRenderer(Transform transform) => SetLayer(transform, m_ShowLayer);

    protected override void OnEnabled() => SetupShown();

    protected override void OnDisabled()
    {
        if (m_ShowObject)
        {
            SetLayer(m_ShowObject.Transform, Layers.Default);
        }
    }

    private static void SetLayer(Transform transform, int layer)
    {
        List<MeshRenderer> renderers = ListPool<MeshRenderer>.Get();
        transform.SceneObject.GetComponentsInChildren(renderers, includeInactive: true);
        foreach (MeshRenderer renderer in renderers)
        {
            renderer.SceneObject.Layer = layer;
        }

        ListPool<MeshRenderer>.Put(renderers);
    }

    private void SetupShown()
    {
        if (m_ShowObject && IsActiveAndEnabled)
        {
            SetupRenderer(m_ShowObject.Transform);
        }
    }
}
