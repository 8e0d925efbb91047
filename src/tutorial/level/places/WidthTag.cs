using Tovan.Engine;

namespace Vantorra.Logic.Tutorial;

/// <summary>A hint beside this element may only be this wide.</summary>
public sealed class WidthTag : Component
{
    public float Width = 669.0078f;
}
