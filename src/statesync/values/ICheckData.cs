namespace Tovan.StateSync;

/// <summary>A value that remembers whether it changed since it was last asked.</summary>
public interface ICheckData
{
    /// <summary>Reports a change once; false when there was none.</summary>
    bool Check();
}

/// <summary>An <see cref="ICheckData"/> typed by its value, so that generic code can take any of them.</summary>
public interface ICheckData<T> : ICheckData where T : struct;
