/*
 * Keeps the storm's circles and the guide line up to date on both maps. The newest zone data comes
 * from DataUtils on enabling and by event afterwards. OnFrame looks at it every 0.05 seconds or so
 * through DrawCircles, which redraws only what has changed, while ShowWay follows the car in every
 * frame. ShowWay relies on the flag that DrawNext leaves, so the circles come first in a frame.
 * Other code reads the state through Instance.
 */
using System.Numerics;
using Tovan.Core;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Engine.Minimap;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>Draws the storm's circles on both maps: the one of now, the next one, and the shortest way into that for who is outside.</summary>
public sealed class SafeAreaCircleLinesCtrl : Component
{
    private const int CircleLinePositionCount = 180;
    private const float SecondsBetweenLooks = 0.05f;

    /// <summary>
    /// Filled anew for each circle by DrawCircle; the extra place repeats the first point to close
    /// the line.
    /// </summary>
    private readonly Vector3[] _circleLinePositions = new Vector3[CircleLinePositionCount + 1];
    private readonly Vector3[] _guideLinePositions = new Vector3[2];
    private Transform? _selfPlayer;
    private DeadZoneInfoModelData? _zone;
    private bool _isNextSafeAreaShowing;
    /// <summary>
    /// Centre and radius last drawn for the next circle; they count only while
    /// _isNextSafeAreaShowing is true.
    /// </summary>
    private (Vector3, float) _drawnNext;
    private float _sinceLook;

    public static SafeAreaCircleLinesCtrl? Instance { get; private set; }

    public MinimapLine[] currentSafeAreas { get; private set; } = [];

    public MinimapLine[] nextSafeAreas { get; private set; } = [];

    public MinimapLine[] guidesToNextSafeArea { get; private set; } = [];

    public Vector3 CurPos { get; private set; }

    public float CurRadius { get; private set; }

    /// <summary>Of the next circle.</summary>
    public Vector3 EndPos => _zone?.AfterCenter.ToVector3() ?? default;

    public float StartRadius => (float)(_zone?.PreRadius.Value ?? 0);

    public float EndRadius => (float)(_zone?.AfterRadius.Value ?? 0);

    public int Level => _zone?.Level ?? 0;

    public bool IsCurrentSafeAreaShowing { get; private set; }

    /// <summary>The player's car has to go somewhere else before the circle closes.</summary>
    public bool IsSelfOutsideNext { get; private set; }

    public static void ClearInstance() => Instance = null;

    /// <summary>From where the way into the next circle is shown.</summary>
    public void SetSelfPlayer(Transform? t) => _selfPlayer = t;

    protected override void OnCreated()
    {
        Instance = this;
        currentSafeAreas = LinesBelow("Current");
        nextSafeAreas = LinesBelow("Next");
        guidesToNextSafeArea = LinesBelow("Guide");
    }

    protected override void OnEnabled()
    {
        this.ListenWhileEnabled(GameplayEvent.UI_UpdateSafeAreaCircle, OnUpdateSafeAreaCircle);
        // ShowWay leaves early for a player who isn't alive and doesn't clear the guide then, so
        // it is wiped here.
        this.ListenWhileEnabled(EventName.ON_SELF_PLAYER_OUT, () => Clear(guidesToNextSafeArea));
        // The event brings only later changes; this picks up data that came before enabling.
        _zone = DataUtils.circleData;
        // Starts at the limit, so the first frame draws without waiting.
        _sinceLook = SecondsBetweenLooks;
    }

    protected override void OnFrame()
    {
        _sinceLook += Clock.DeltaTime;
        // With frames of 0.02 seconds, every third one gets here, at 0.06.
        if (_sinceLook >= SecondsBetweenLooks)
        {
            _sinceLook = 0;
            DrawCircles();
        }

        ShowWay();
    }

    protected override void OnDestroyed()
    {
        // A newer instance may have taken the place in OnCreated; that one must stay.
        if (Instance == this)
        {
            Instance = null;
        }
    }

    /// <summary>
    /// The object needs children named Current, Next and Guide; a missing one fails here, on
    /// creation.
    /// </summary>
    private MinimapLine[] LinesBelow(string part) => Transform.Find(part)!.SceneObject.GetComponentsInChildren<MinimapLine>();

    private static void Clear(MinimapLine[] lines)
    {
        foreach (MinimapLine line in lines)
        {
            line.Clear();
        }
    }

    private void OnUpdateSafeAreaCircle(DeadZoneInfoModelData data)
    {
        _zone = data;
        // Makes the next frame draw the new data instead of waiting out the interval.
        _sinceLook = SecondsBetweenLooks;
    }

    private void DrawCircles()
    {
        long now = TimeUtil.GetServerTimestamp();
        // Unknown, disabled or without any radius, the zone makes both circles disappear. The
        // later conditions start from this one, which is why they may use _zone without a null
        // check.
        bool isKnown = _zone is { } zone && zone.Enable && (StartRadius > 0 || EndRadius > 0);

        // The first circle of a match only stands there, from a given time on.
        bool isFirst = isKnown && _zone!.ContractStartTimeMs == 0 && _zone.EndTimeMs == 0;
        // With NextLevelTimeMs 1000 and EndTimeMs 5000, a later circle shows alone at 999,
        // together with the next one from 1000 to 4999, and alone again from 5000. A first circle
        // appears at NextLevelTimeMs and never has a next one.
        bool isNextTold = isKnown && now >= _zone!.NextLevelTimeMs;
        DrawCurrent(isKnown && (!isFirst || isNextTold));
        DrawNext(!isFirst && isNextTold && now < _zone!.EndTimeMs);
    }

    private void DrawCurrent(bool isShown)
    {
        if (!isShown)
        {
            // Clears and tells listeners once, on the change, not at every look.
            if (IsCurrentSafeAreaShowing)
            {
                IsCurrentSafeAreaShowing = false;
                Clear(currentSafeAreas);
                Kernel.Event.Invoke(EventName.ShowSafeAreaCircle, false);
            }

            return;
        }

        (Vector3 centre, float radius) = (_zone!.CurPos, _zone.CurRadius);
        // Compared exactly: a resting circle costs no drawing and no event, a shrinking one is
        // drawn at every look. CurPos and CurRadius keep their values while hidden, hence the
        // check of the flag.
        if (!IsCurrentSafeAreaShowing || centre != CurPos || radius != CurRadius)
        {
            (IsCurrentSafeAreaShowing, CurPos, CurRadius) = (true, centre, radius);
            DrawCircle(currentSafeAreas, centre, radius);
            Kernel.Event.Invoke(EventName.UpdateSafeAreaCircle, centre, radius);
        }
    }

    private void DrawNext(bool isShown)
    {
        if (isShown && (!_isNextSafeAreaShowing || _drawnNext != (EndPos, EndRadius)))
        {
            _drawnNext = (EndPos, EndRadius);
            DrawCircle(nextSafeAreas, EndPos, EndRadius);
        }
        else if (!isShown && _isNextSafeAreaShowing)
        {
            Clear(nextSafeAreas);
            // ShowWay stops working once the next circle is hidden, so its guide has to go here.
            Clear(guidesToNextSafeArea);
        }

        _isNextSafeAreaShowing = isShown;
    }

    private void DrawCircle(MinimapLine[] lines, Vector3 center, float radius)
    {
        for (int i = 0; i < CircleLinePositionCount; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * 2 * MathF.PI / CircleLinePositionCount);
            _circleLinePositions[i] = new Vector3(center.X + (cos * radius), 0, center.Z + (sin * radius));
        }

        _circleLinePositions[CircleLinePositionCount] = _circleLinePositions[0];
        foreach (MinimapLine line in lines)
        {
            line.SetPositions(_circleLinePositions);
        }
    }

    private void ShowWay()
    {
        // Reset in every frame, so it stays false on each early return below.
        IsSelfOutsideNext = false;
        if (!_isNextSafeAreaShowing || EndRadius <= 0 || _selfPlayer is not { IsDestroyed: false } car || DataUtils.CurPlayerData?.IsAlive() != true)
        {
            return;
        }

        // Height is left out, as the circles lie flat at Y 0.
        Vector3 place = car.Position with { Y = 0 };
        Vector3 middle = EndPos with { Y = 0 };
        float distance = Vector3.Distance(place, middle);
        // The edge itself counts as inside. Past this point distance is above EndRadius, so the
        // division below never meets zero.
        if (distance <= EndRadius)
        {
            Clear(guidesToNextSafeArea);
            Kernel.Event.Invoke(default(GamingLocalPlayerNextCircleSafe));
            return;
        }

        IsSelfOutsideNext = true;
        Kernel.Event.Invoke(default(GamingLocalPlayerNextCircleUnsafe));
        _guideLinePositions[0] = place;
        // The point of the circle nearest to the car. From (10, 0, 0) to a circle of radius 4
        // around the origin: (10, 0, 0) / 10 * 4 = (4, 0, 0).
        _guideLinePositions[1] = middle + ((place - middle) / distance * EndRadius);
        foreach (MinimapLine line in guidesToNextSafeArea)
        {
            line.SetPositions(_guideLinePositions);
        }
    }
}
