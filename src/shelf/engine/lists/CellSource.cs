namespace Tovan.Engine.Interface;

/// <summary>Makes the cells of a <see cref="SourcedGrid"/> and takes them back.</summary>
public interface ICellSource
{
    SceneObject GetObject(int index);

    void ReturnObject(Transform cell);
}

/// <summary>Fills the cells of a <see cref="SourcedGrid"/>.</summary>
public interface ICellData
{
    void ProvideData(Transform cell, int index);
}
