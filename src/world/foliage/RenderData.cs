using Tovan.Engine.Picture;

namespace Tovan.Vantorra.FoliageRenderSystem;

/// <summary>One mesh of a template, and what it is drawn with.</summary>
internal sealed record RenderData(MeshRenderer renderer, Material?[] materials);
