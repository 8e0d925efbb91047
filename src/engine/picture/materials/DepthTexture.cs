namespace Tovan.Engine.Picture;

/// <summary>The depth of a drawn picture, as a texture that materials can hold.</summary>
internal sealed class DepthTexture() : Texture(1, 1)
{
    public RenderTexture? Source { get; set; }

    public override bool IsUpsideDown => true;

    public override uint Handle => Source is { IsDestroyed: false } source ? source.DepthHandle : 0;
}
