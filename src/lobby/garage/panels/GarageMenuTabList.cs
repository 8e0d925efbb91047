using cfg;
using Tovan.Engine;
using Tovan.Vantorra.TovanUIExtend;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The kinds of cars, above the garage.</summary>
public sealed class GarageMenuTabList(Transform parent, Transform tabItem) : CommonTabList(parent, tabItem)
{
    public GarageMenuItem AddTabItem(string name, CarType type, Action action) => Add(new GarageMenuItem(name, TsfTabList, CloneTemplate(), type), action);
}
