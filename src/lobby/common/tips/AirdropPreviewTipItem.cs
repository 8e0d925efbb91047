namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Something will fall from the sky.</summary>
public sealed class AirdropPreviewTipItem : SecondsGameTipItem;
