/*
 * Starts the car pack lesson through GBStartLevel; when skipped, it gives the player the pack's
 * car without animation, provided the lesson is in the scene.
 */
using cfg;
using Tovan.Engine;
using Vantorra.Logic.Tutorial;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>A car pack appears on the road.</summary>
public sealed class GBStartCarPack(GuideBehaviorInfo row) : GBStartLevel<TutorialStep07Controller>(row)
{
    public override GameTask Skip()
    {
        if (Lesson is { } lesson)
        {
            Level?.Player.SwitchCar(lesson.CarPack.carId, anim: false);
        }

        return GameTask.Completed;
    }
}
