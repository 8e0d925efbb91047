namespace Tovan.Vantorra.Car;

/// <summary>The values of drivers who only travel.</summary>
public sealed class NormalCarAIConfigAsset : BaseAIConfigAsset;
