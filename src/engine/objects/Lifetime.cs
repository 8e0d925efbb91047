namespace Tovan.Engine;

/// <summary>The life of a plain object that is no component, such as a manager or a view: its owner says when it ends, and may begin it anew.</summary>
public sealed class Lifetime : ILifetime
{
    private CancellationTokenSource? _source;

    /// <summary>Of the present life; after <see cref="End"/> it belongs to the next one.</summary>
    public CancellationToken DestroyToken => (_source ??= new CancellationTokenSource()).Token;

    public void End()
    {
        if (_source is { } source)
        {
            // Whoever binds himself while the others are told belongs to the next life.
            _source = null;
            Guard.Run(source, static s => s.Cancel());
        }
    }
}
