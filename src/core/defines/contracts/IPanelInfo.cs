namespace Tovan.CoreDefines.Interfaces;

/// <summary>What is known of a panel without knowing panels.</summary>
public interface IPanelInfo
{
    string Name { get; }

    string PkgName { get; }

    string ResName { get; }

    string ResPath { get; }

    bool IsClosing { get; }

    bool ActiveSelf { get; }
}
