namespace Tovan.StateSync;

/// <summary>What happened to an observed collection.</summary>
public enum CollectionChange
{
    Add,
    Remove,
    Replace,
    Move,
    Reset,
}
