using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Lets the recycled rows of a list keep the items that fill them.</summary>
public static class ListRowItems
{
    /// <summary>What fills this row: made and bound at its first use, then kept.</summary>
    /// <param name="begin">For the presses that it listens to.</param>
    public static T Item<T>(this ListRow row, Action<T>? begin = null) where T : UIItem, new()
    {
        if (row.UserObject is not T item)
        {
            row.UserObject = item = new T();
            item.SetRefrence(row.Rect);
            begin?.Invoke(item);
        }

        return item;
    }
}
