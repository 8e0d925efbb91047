namespace Tovan.Engine;

/// <summary>Hears that a node may have moved, so that nobody has to look.</summary>
public interface IPoseListener
{
    /// <summary>Comes once; again only after the node's pose has been read.</summary>
    void OnPoseStale();
}
