namespace Tovan.Engine;

/// <summary>Somebody who can also be switched off and on again while he lives.</summary>
public interface ISwitchedLifetime : ILifetime
{
    /// <summary>Fires when he is next switched off. Ask for a new one each time he is switched on.</summary>
    CancellationToken DisableToken { get; }
}
