namespace Tovan.Engine.Motion;

/// <summary>Leads one value from where it stands to another.</summary>
internal sealed class ValueTween<T>(Func<T> get, Action<T> set, T to, float seconds, Func<T, T, float, T> mix, object? target)
    : Tween(seconds, target)
{
    private T _from = default!;

    private protected override void Begin() => _from = get();

    private protected override void Step(float before, float now, float way) => set(mix(_from, to, way));
}
