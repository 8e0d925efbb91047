namespace Tovan.Engine.Navigation;

/// <summary>A component beside a <see cref="PathSeeker"/> that improves each way that was found, before its owner sees it.</summary>
public interface IPathModifier
{
    /// <summary>Lower ones come first.</summary>
    int Order { get; }

    /// <summary>Called on the main thread, never for a failed search.</summary>
    void Apply(FoundPath path);
}
