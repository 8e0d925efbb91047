using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The least that a row of a list is: its element and its data. Rows derive from it and find their parts.</summary>
public class UIItem
{
    public object? Data { get; set; }

    public RectTransform? cacheRect { get; set; }

    /// <summary>Called once for each row object.</summary>
    public virtual void SetRefrence(Transform transform) => cacheRect = transform as RectTransform;

    /// <summary>Called each time the row shows something else.</summary>
    public virtual void UpdateData(object? data) => Data = data;
}
