namespace Tovan.Engine.Interface;

/// <summary>Children side by side, from the left.</summary>
public sealed class RowLayout : LineLayout
{
    private protected override bool IsRow => true;
}
