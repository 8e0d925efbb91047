namespace Tovan.Engine;

/// <summary>Somebody who lives for a while: what he starts and hears can end with him.</summary>
public interface ILifetime
{
    /// <summary>Fires when he is gone for good.</summary>
    CancellationToken DestroyToken { get; }
}
