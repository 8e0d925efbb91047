namespace QaviFramework;

/// <summary>What an entry of the panels' queue asks for.</summary>
public enum OperateType
{
    Open = 0,
    Close = 1,
}
