namespace QaviFramework;

/// <summary>A window that lives inside a panel.</summary>
public interface IQaviView : IQaviWindow;
