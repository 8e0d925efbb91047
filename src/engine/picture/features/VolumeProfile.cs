namespace Tovan.Engine.Picture;

/// <summary>How a picture is graded.</summary>
public sealed class VolumeProfile : EngineObject
{
    /// <summary>In stops: 1 is twice as bright.</summary>
    public float PostExposure { get; set; }

    /// <summary>-100 is grey, 0 leaves the colours.</summary>
    public float Saturation { get; set; }

    /// <summary>How dark the corners are.</summary>
    public float Vignette { get; set; } = 0.2f;

    /// <summary>Settings of other kinds, one of each, for effects that came later.</summary>
    public List<object> Components { get; private init; } = [];

    public T? Get<T>() where T : class => Components.OfType<T>().FirstOrDefault();

    public VolumeProfile Copy() => new() { Name = Name, PostExposure = PostExposure, Saturation = Saturation, Vignette = Vignette, Components = [.. Components] };
}
