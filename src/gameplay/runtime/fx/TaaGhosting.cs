namespace SceneToolkit.Vantorra;

/// <summary>Holds the marking feature while smoothing over several frames is switched on, and hands it back at the end.</summary>
public sealed class TaaGhosting : ISystem
{
    private const string TargetRfName = "StencilBufferRenderFeature";

    private StencilBufferRenderFeature? _renderFeature;
    private Action? _whenDispose;

    /// <param name="feature">Gets its name here.</param>
    /// <param name="whenDispose">Called once, when this system goes.</param>
    public void SetupFeature(StencilBufferRenderFeature feature, Action? whenDispose = null)
    {
        feature.Name = TargetRfName;
        _renderFeature = feature;
        _whenDispose = whenDispose;
    }

    public void Dispose()
    {
        _renderFeature = null;
        Action? whenDispose = _whenDispose;
        _whenDispose = null;
        whenDispose?.Invoke();
    }
}
