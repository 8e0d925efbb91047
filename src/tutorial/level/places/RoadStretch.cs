using Tovan.Engine;

namespace Vantorra.Logic.Tutorial;

/// <summary>A piece of a road, in metres from its beginning.</summary>
[ContentRecord]
public sealed class RoadStretch
{
    public string Road = "";
    public float From;
    public float To = 100_000;
}
