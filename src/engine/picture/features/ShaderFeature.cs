namespace Tovan.Engine.Picture;

/// <summary>A feature that is nothing but a full-screen shader and its values.</summary>
public sealed class ShaderFeature(string name, Material material) : ScreenFeature
{
    public override string Name { get; set; } = name;

    public Material Material { get; } = material;

    public override Material MaterialFor(Camera camera) => Material;
}
