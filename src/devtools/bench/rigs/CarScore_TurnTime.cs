/*
 * Runs the turn of TurnRig with CarRotateInSky as the control pressed.
 */
namespace Tovan.Vantorra.Car;

public sealed class CarScore_TurnTime : TurnRig<CarRotateInSky, CarRotateInSky_SemiAuto>;
