namespace QaviFramework;

/// <summary>Lends things for one frame.</summary>
public abstract class Recycler
{
    /// <summary>Something has been lent since the last time.</summary>
    public bool Dirty { get; protected set; }

    public abstract void Recycle();
}
