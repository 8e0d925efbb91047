namespace QaviFramework;

/// <summary>Numbers to tell things apart.</summary>
public static class IDHelper
{
    /// <summary>Random, never 0, which stands for none.</summary>
    public static int GetGuid()
    {
        int id;
        do
        {
            id = Guid.NewGuid().GetHashCode();
        }
        while (id == 0);

        return id;
    }
}
