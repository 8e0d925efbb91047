namespace Tovan.Engine.Interface;

/// <summary>Children one below the other, from the top.</summary>
public sealed class ColumnLayout : LineLayout
{
    private protected override bool IsRow => false;
}
