using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Minimap;
using Tovan.Vantorra.GamePlay.Enums;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>Things that stand somewhere in the world, each with an icon on either map.</summary>
/// <param name="small">Template of the icons on the small map.</param>
/// <param name="kind">What a player marks there, if he can.</param>
internal sealed class IconPairs(MinimapControler owner, string small, string big, EMarkPointType kind = EMarkPointType.None)
{
    /// <summary>By the thing's id.</summary>
    public Dictionary<int, MinimapItem> Small { get; } = [];

    public Dictionary<int, MinimapItem> Big { get; } = [];

    public void Add(int id, Vector3 position)
    {
        Remove(id);
        if (MinimapUtils.Make<MinimapItem>(small, owner.Registry.Transform) is not { } onSmall || MinimapUtils.Make<MinimapItem>(big, owner.Registry.Transform) is not { } onBig)
        {
            return;
        }

        owner.Registry.Resize(onBig.SceneObject);
        onSmall.Camera = owner.Registry.MinimapCamera;
        onSmall.Transform.Position = onBig.Transform.Position = position;
        onBig.Twin = onSmall;
        Small[id] = onSmall;
        Big[id] = onBig;
        HideIfMarked(id);
    }

    public void Remove(int id)
    {
        foreach (Dictionary<int, MinimapItem> icons in (ReadOnlySpan<Dictionary<int, MinimapItem>>)[Small, Big])
        {
            if (icons.Remove(id, out MinimapItem? item) && item)
            {
                EngineObject.Destroy(item.SceneObject);
            }
        }
    }

    public void SetCamera(MinimapCamera camera)
    {
        foreach (MinimapItem item in Small.Values)
        {
            item.Camera = camera;
        }
    }

    /// <summary>What somebody has marked wears his mark in place of the plain icon.</summary>
    public void HideMarked()
    {
        foreach (int id in Small.Keys)
        {
            HideIfMarked(id);
        }
    }

    public void Switch(int id, bool isOn)
    {
        Small[id].SceneObject.SetActive(isOn);
        Big[id].SceneObject.SetActive(isOn);
    }

    public int IdOf(MinimapItem item, bool isBig)
    {
        foreach ((int id, MinimapItem icon) in isBig ? Big : Small)
        {
            if (icon.ItemId == item.ItemId)
            {
                return id;
            }
        }

        return -1;
    }

    private void HideIfMarked(int id) => Switch(id, owner.Registry.GetMarkInfo(kind, id).uid < 1);
}
