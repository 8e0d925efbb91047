using System.Globalization;
using System.Numerics;
using Tovan.Vantorra.LogicDefines;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.GamePlay;

// For developers: how good the car packs are that lie about.
public partial class MinimapPanel
{
    private const float BestLevel = 10;

    /// <summary>By the place of the pack.</summary>
    private readonly Dictionary<int, SceneObject> DebugDict = [];

    /// <summary>All that have changed while the map was away.</summary>
    private void ShowDebugCarPacks()
    {
        if (GameRuntimeConfig.EnableDebug && PlayManager.Ins?.view?.GetCarPackView()?.GetCarPacks() is ({ } places, { } levels))
        {
            for (int i = 0; i < Math.Min(places.Length, levels.Count); i++)
            {
                UpdateDebugCarPackItem((i, levels[i], levels[i] > 0, places[i]));
            }
        }
    }

    private void UpdateDebugCarPackItem((int Index, int Level, bool HasPack, Vector3 Place) pack)
    {
        if (!GameRuntimeConfig.EnableDebug)
        {
            return;
        }

        if (!DebugDict.TryGetValue(pack.Index, out SceneObject? item))
        {
            if (!pack.HasPack)
            {
                return;
            }

            DebugDict[pack.Index] = item = SceneObject.Instantiate(DebugCarPackItem.SceneObject, AirdropWarningsRootRectTransform);
            item.Name = string.Create(CultureInfo.InvariantCulture, $"DebugCarPackItem_{pack.Index}");
            ((RectTransform)item.Transform).AnchoredPosition = OnSheet(pack.Place);
            item.Transform.LocalScale = new Vector3(0.3f, 0.3f, 1);
        }

        item.SetActive(pack.HasPack);
        Text level = item.GetComponentInChildren<Text>(includeInactive: true)!;
        level.Value = pack.Level.ToString(CultureInfo.InvariantCulture);
        level.Colour = Colour.Lerp(Colour.White, new Colour(1, 0, 0), Math.Clamp(pack.Level / BestLevel, 0, 1));
    }
}
