using System.Numerics;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Minimap;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Vantorra.Logic.Tutorial;

/// <summary>Draws the storm on the maps: the circle now, the one to come, and the shortest way into it.</summary>
public sealed class TutorialPoisonMapItem : Component
{
    /// <summary>Points on a circle.</summary>
    public int CircleLinePositionCount = 180;

    // One for each map.
    public MinimapLine[] currentSafeAreas = [];
    public MinimapLine[] nextSafeAreas = [];
    public MinimapLine[] guidesToNextSafeArea = [];

    private readonly Vector3[] _guideLinePositions = new Vector3[2];
    private Vector3[] _circleLinePositions = [];
    private PoisonController poisonController = null!;

    protected override void OnCreated()
    {
        poisonController = TutorialGameManager.Singleton.OwnPoisonController;
        _circleLinePositions = new Vector3[CircleLinePositionCount + 1];
        poisonController.OnEnable += Show;
        poisonController.OnDisable += Hide;
    }

    protected override void OnDestroyed()
    {
        Hide();
        poisonController.OnEnable -= Show;
        poisonController.OnDisable -= Hide;
    }

    private void Show(Vector3 center, float radius)
    {
        poisonController.OnStep -= OnStep;
        poisonController.OnStep += OnStep;
        StepGuide(center, radius);
    }

    private void Hide()
    {
        poisonController.OnStep -= OnStep;
        Clear(currentSafeAreas);
        Clear(nextSafeAreas);
        Clear(guidesToNextSafeArea);
        Core.Event.Invoke(EventName.ShowSafeAreaCircle, false);
    }

    private void OnStep(Vector3 center, float radius)
    {
        if (poisonController.Progress < 1)
        {
            Draw(nextSafeAreas, poisonController.EndPos, poisonController.EndRadius);
        }
        else
        {
            Clear(nextSafeAreas);
        }

        Draw(currentSafeAreas, center, radius);
        Core.Event.Invoke(EventName.UpdateSafeAreaCircle, center, radius);
        StepGuide(poisonController.EndPos, poisonController.EndRadius);
    }

    private void StepGuide(Vector3 center, float radius)
    {
        Vector3 car = Vectors.Flat(TutorialGameManager.Singleton.Player.position);
        Vector3 away = car - Vectors.Flat(center);
        if (away.Length() > radius)
        {
            (_guideLinePositions[0], _guideLinePositions[1]) = (car, Vectors.Flat(center) + (away / away.Length() * radius));
            Set(guidesToNextSafeArea, _guideLinePositions);
        }
        else
        {
            // He is there: nothing leads him any more.
            Clear(guidesToNextSafeArea);
        }
    }

    private void Draw(MinimapLine[] lines, Vector3 center, float radius)
    {
        for (int i = 0; i < CircleLinePositionCount; i++)
        {
            (float sin, float cos) = MathF.SinCos(MathF.Tau / CircleLinePositionCount * i);
            _circleLinePositions[i] = new Vector3(center.X + (cos * radius), 0, center.Z + (sin * radius));
        }

        _circleLinePositions[^1] = _circleLinePositions[0];
        Set(lines, _circleLinePositions);
    }

    private static void Set(MinimapLine[] lines, ReadOnlySpan<Vector3> places)
    {
        foreach (MinimapLine line in lines)
        {
            line.SetPositions(places);
        }
    }

    private static void Clear(MinimapLine[] lines)
    {
        foreach (MinimapLine line in lines)
        {
            line.Clear();
        }
    }
}
