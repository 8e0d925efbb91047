namespace Tovan.Core;

/// <summary>Numbers the registrations of the whole process, so that an old ticket never hits a newer registration.</summary>
internal static class CallbackIds
{
    private static int s_last;

    public static int Next() => ++s_last;
}
