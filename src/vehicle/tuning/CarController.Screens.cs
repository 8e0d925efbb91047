using Tovan.CoreDefines.Interfaces;

namespace Tovan.Vantorra.Car;

/// <content>What screens read and set.</content>
public partial class CarController : ICarGauges, IWheelTuning
{
    float ICarGauges.RPMToNextGear => Engine.RPMToNextGear;

    float ICarGauges.CutOffRPM => Engine.CutOffRPM;

    bool ICarGauges.IsTractionCut => Steer.TCS > 0 && TCSMultiplayer < 1;

    bool IWheelTuning.IsDefault => CarWheelModify.IsDefault();

    float IWheelTuning.this[string setting, bool front]
    {
        get => (front ? CarWheelModify.Front : CarWheelModify.Back)[setting];
        set => (front ? CarWheelModify.Front : CarWheelModify.Back)[setting] = value;
    }

    (float Min, float Max) IWheelTuning.LimitOf(string setting)
    {
        MinMaxFloat limit = (Parameter ?? throw new InvalidOperationException($"'{Name}' has no settings yet.")).wheelTuningLimit[setting];
        return (limit.min, limit.max);
    }

    void IWheelTuning.ToDefault() => CarWheelModify.ToDefault();
}
