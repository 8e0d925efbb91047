namespace Tovan.StateSync.Tests.Mirrors;

/// <summary>The hand-written half of a generated model.</summary>
public partial class PlayerModelData
{
    public void Watch(CheckData<int> field) => MarkFieldListener(field);
}
