using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The marks that stand on the goals of races. Each is set on the ground as soon as the ground is there.</summary>
public sealed class DestinationManager : IDisposable
{
    private const string Template = "Assets/Vantorra/BundleResources/Waypoint/DestinationItem";
    private const float SecondsBetweenTries = 0.5f;

    /// <summary>Metres. The ray ends at the goal's own height.</summary>
    private const float RayLength = 1000;

    /// <summary>Made during the drive, the first mark would hold up a frame.</summary>
    private SceneObject? _ready;

    /// <summary>By duel.</summary>
    public Dictionary<int, DestinationData> Destinations { get; } = [];

    public DestinationData? FinalDestinationData { get; private set; }

    /// <summary>Behind the loading screen.</summary>
    public async GameTask GetReady()
    {
        _ready = Kernel.Inst.Assets is { } assets ? await assets.InstantiateAsync(Template) : null;
        _ready?.SetActive(false);
    }

    public void ShowPkDestinationPoint(IPkData matchInfoModelData)
    {
        if (Destinations.ContainsKey(matchInfoModelData.id))
        {
            UpdatePkDestinationPoint(matchInfoModelData);
            return;
        }

        DestinationData mark = Make(matchInfoModelData.id.ToString(), matchInfoModelData.GetTargetPos());
        if (mark.destinationItem.GetComponentInChildren<DestinationItem>() is { } item)
        {
            item.PkData = matchInfoModelData;
        }

        Destinations[matchInfoModelData.id] = mark;
        Kernel.Event.Invoke(GameplayEvent.UI_ShowDuelDestination, matchInfoModelData);
        Settle(mark, matchInfoModelData.GetTargetPos).Forget();
    }

    public void UpdatePkDestinationPoint(IPkData matchInfoModelData)
    {
        if (Destinations.TryGetValue(matchInfoModelData.id, out DestinationData? mark) && mark.destinationItem)
        {
            Kernel.Event.Invoke(GameplayEvent.UI_UpdateDuelDestination, matchInfoModelData);
            mark.destinationItem.Transform.Position = matchInfoModelData.GetTargetPos();
            mark.destinationItem.SetActive(true);
            Settle(mark, matchInfoModelData.GetTargetPos).Forget();
        }
    }

    public void HidePkDestinationPoint(IPkData matchInfoModelData)
    {
        if (Destinations.TryGetValue(matchInfoModelData.id, out DestinationData? mark))
        {
            mark.Hide();
        }

        Kernel.Event.Invoke(GameplayEvent.UI_HideDuelDestination, matchInfoModelData);
    }

    public void DestroyPkDestinationPoint(IPkData matchInfoModelData)
    {
        if (Destinations.Remove(matchInfoModelData.id, out DestinationData? mark))
        {
            mark.Dispose();
        }

        Kernel.Event.Invoke(GameplayEvent.UI_HideDuelDestination, matchInfoModelData);
    }

    public void ShowFinalDestinationPoint(Vector3 worldPos, FinalDuelInfoModelData matchInfoModelData)
    {
        FinalDestinationData?.Dispose();
        FinalDestinationData = Make("Final", worldPos);
        if (FinalDestinationData.destinationItem.GetComponentInChildren<DestinationItem>() is { } item)
        {
            item.FinalDuelInfoModelData = matchInfoModelData;
        }

        Kernel.Event.Invoke(GameplayEvent.UI_ShowFinalDuelDestination, matchInfoModelData);
        Settle(FinalDestinationData, () => worldPos).Forget();
    }

    public void HideFinalDestinationPoint(FinalDuelInfoModelData matchInfoModelData)
    {
        if (FinalDestinationData is not null)
        {
            Kernel.Event.Invoke(GameplayEvent.UI_HideFinalDuelDestination, matchInfoModelData);
            FinalDestinationData.Hide();
        }
    }

    public void DestroyFinalDestinationPoint(FinalDuelInfoModelData matchInfoModelData)
    {
        if (FinalDestinationData is not null)
        {
            Kernel.Event.Invoke(GameplayEvent.UI_HideFinalDuelDestination, matchInfoModelData);
            FinalDestinationData.Dispose();
            FinalDestinationData = null;
        }
    }

    public void Dispose()
    {
        EngineObject.Destroy(_ready);
        _ready = null;
        FinalDestinationData?.Dispose();
        FinalDestinationData = null;
        foreach (DestinationData mark in Destinations.Values)
        {
            mark.Dispose();
        }

        Destinations.Clear();
    }

    private DestinationData Make(string name, Vector3 position)
    {
        SceneObject mark = _ready is { } ready && ready ? ready : Kernel.Inst.Assets?.InstantiateSync(Template) ?? new SceneObject();
        _ready = null;
        mark.Name = "DestinationItem_" + name;
        mark.SetActive(true);
        mark.Transform.Position = position;
        return new DestinationData(mark);
    }

    /// <summary>Tries until there is ground below the goal, the mark moves on, or it is gone.</summary>
    private static async GameTask Settle(DestinationData mark, Func<Vector3> target)
    {
        CancellationToken token = mark.BeginSettling();
        while (true)
        {
            await GameTask.Delay(SecondsBetweenTries, token);
            Vector3 above = target() + new Vector3(0, RayLength, 0);
            if (PhysicsWorld.Raycast(above, -Vector3.UnitY, out RayHit hit, RayLength, LogicDefines.Consts.Layers.GroundMask))
            {
                mark.destinationItem.Transform.Position = hit.Point;
                mark.destinationItem.SetActive(true);
                return;
            }
        }
    }

    /// <summary>One mark in the world.</summary>
    public sealed class DestinationData(SceneObject item) : IDisposable
    {
        private CancellationTokenSource? cts;

        public SceneObject destinationItem { get; } = item;

        /// <summary>Ends the search that is under way.</summary>
        public CancellationToken BeginSettling()
        {
            cts?.Cancel();
            cts = new CancellationTokenSource();
            return cts.Token;
        }

        /// <summary>The search for its ground would show it again.</summary>
        public void Hide()
        {
            cts?.Cancel();
            if (destinationItem)
            {
                destinationItem.SetActive(false);
            }
        }

        public void Dispose()
        {
            cts?.Cancel();
            if (destinationItem)
            {
                EngineObject.Destroy(destinationItem);
            }
        }
    }
}
