namespace QaviFramework;

/// <summary>A service of which one lives at a time; <see cref="SingletonMgr"/> knows them all.</summary>
public interface ISingleton : IDisposer;
