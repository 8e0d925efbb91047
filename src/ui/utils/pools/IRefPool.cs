namespace QaviFramework;

/// <summary>An object that <see cref="RefPool"/> may keep.</summary>
public interface IRefPool
{
    /// <summary>Resets it for the next use.</summary>
    void Recycle();
}
