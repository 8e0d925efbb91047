using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>A piece of the way behind a ramp: whoever gets there in the air has leapt this well.</summary>
public sealed class LeapEvaluationTrigger : SelfCarGameTrigger
{
    public LeapCheckPoint? leapCheck { get; set; }

    public LeapEvalutionEnum Evaluation { get; set; }

    protected override void OnGameTriggerEnter(ICar car) => leapCheck?.SetEvaluation(Evaluation);
}
