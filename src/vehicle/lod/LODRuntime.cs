using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>One level of a group while the game runs: when it shows, where it comes from, and how far it is loaded.</summary>
[ContentRecord]
public sealed class LODRuntime
{
    /// <summary>Metres; it is used while the camera is nearer than this.</summary>
    public float distanceFromCamera;

    /// <summary>None for the last level, which is part of the object's template.</summary>
    public string? lodAssetPath;

    public LODRuntime()
    {
    }

    public LODRuntime(float distance, string? assetPath) => (distanceFromCamera, lodAssetPath) = (distance, assetPath);

    public enum State
    {
        UnLoaded,
        Loading,
        Loaded,
    }

    public State CurState { get; private set; }

    public State LastState { get; private set; }

    [Transient]
    public DistanceLODGroupRuntime lodGroup { get; private set; } = null!;

    /// <param name="thisLOD">The number of this level.</param>
    /// <param name="willLOD">The level that the group is changing to.</param>
    public void SetState(bool active, int thisLOD, int willLOD)
    {
        LastState = CurState;
        bool isLast = thisLOD == lodGroup.LODCount - 1;
        switch (CurState)
        {
            case State.Loaded when !active && isLast:
                UnloadLast(thisLOD, willLOD);
                break;
            case State.Loaded when !active:
                Unload(thisLOD, willLOD);
                break;
            case State.Loading when !active:
                CancelLoad(thisLOD);
                break;
            case State.UnLoaded when active && isLast:
                LoadLast(thisLOD, willLOD);
                break;
            case State.UnLoaded when active:
                Load(thisLOD, willLOD);
                break;
        }
    }

    public void Load(int thisLOD, int willLOD)
    {
        CurState = State.Loading;
        lodGroup.OnLoadLOD(this, thisLOD, willLOD, OnCompleted);
    }

    public void LoadLast(int thisLOD, int willLOD)
    {
        CurState = State.Loaded;
        lodGroup.OnLoadLastLOD(this, thisLOD, willLOD);
    }

    public void OnCompleted()
    {
        if (CurState == State.Loading)
        {
            CurState = State.Loaded;
        }
    }

    public void CancelLoad(int lod)
    {
        lodGroup.OnCancelLoadingLOD(this, lod);
        CurState = State.UnLoaded;
    }

    public void Unload(int thisLOD, int willLOD)
    {
        lodGroup.OnUnloadLOD(this, thisLOD, willLOD);
        CurState = State.UnLoaded;
    }

    public void UnloadLast(int thisLOD, int willLOD)
    {
        lodGroup.OnUnloadLastLOD(this, thisLOD, willLOD);
        CurState = State.UnLoaded;
    }

    /// <summary>As its template has it.</summary>
    internal void Reset(DistanceLODGroupRuntime group, bool isLast) => (lodGroup, CurState) = (group, isLast ? State.Loaded : State.UnLoaded);
}
