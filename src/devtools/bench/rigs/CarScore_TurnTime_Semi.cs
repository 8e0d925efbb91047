/*
 * Runs the turn of TurnRig with CarRotateInSky_SemiAuto as the control pressed.
 */
namespace Tovan.Vantorra.Car;

public sealed class CarScore_TurnTime_Semi : TurnRig<CarRotateInSky_SemiAuto, CarRotateInSky>;
