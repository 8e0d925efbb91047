namespace Tovan.Vantorra.GamingPeripheralSystem.Utils;

/// <param name="btnSpecialPath">Names with ":" between them, the screen's first.</param>
public readonly record struct EnforceClickBtnParam(string btnSpecialPath);
