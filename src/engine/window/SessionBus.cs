using System.Runtime.InteropServices;
using System.Text;

namespace Tovan.Engine.Drawing;

/// <summary>The line on which Linux desktops take wishes of programs.</summary>
internal static unsafe class SessionBus
{
    private const string Saver = "org.freedesktop.ScreenSaver";
    private const int Text = 's';

    private static nint s_line;

    /// <summary>The wish holds for as long as its line is open, so it ends with the game, however that ends. Without a desktop that knows it nothing happens.</summary>
    public static void KeepScreenOn(bool isWanted)
    {
        try
        {
            if (s_line != 0)
            {
                dbus_connection_close(s_line);
                dbus_connection_unref(s_line);
                s_line = 0;
            }

            // Without an address the library would start a bus of its own.
            if (!isWanted || string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DBUS_SESSION_BUS_ADDRESS")) || (s_line = dbus_bus_get_private(0, 0)) == 0)
            {
                return;
            }

            // It would take the game along when the session ends.
            dbus_connection_set_exit_on_disconnect(s_line, 0);
            nint message = dbus_message_new_method_call(Saver, "/org/freedesktop/ScreenSaver", Saver, "Inhibit");
            byte* place = stackalloc byte[128]; // more than it needs
            dbus_message_iter_init_append(message, place);
            Append(place, "Vantorra");
            Append(place, "Somebody plays");
            _ = dbus_connection_send(s_line, message, 0);
            dbus_connection_flush(s_line);
            dbus_message_unref(message);
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            Log.Info("The desktop cannot be asked to keep its screen on: " + error.Message);
        }
    }

    private static void Append(byte* place, string text)
    {
        fixed (byte* bytes = Encoding.UTF8.GetBytes(text + '\0'))
        {
            byte* first = bytes;
            _ = dbus_message_iter_append_basic(place, Text, &first);
        }
    }

    [DllImport("libdbus-1.so.3")]
    private static extern nint dbus_bus_get_private(int bus, nint error);

    [DllImport("libdbus-1.so.3")]
    private static extern void dbus_connection_set_exit_on_disconnect(nint line, int exits);

    [DllImport("libdbus-1.so.3")]
    private static extern nint dbus_message_new_method_call([MarshalAs(UnmanagedType.LPStr)] string to, [MarshalAs(UnmanagedType.LPStr)] string path, [MarshalAs(UnmanagedType.LPStr)] string face, [MarshalAs(UnmanagedType.LPStr)] string method);

    [DllImport("libdbus-1.so.3")]
    private static extern void dbus_message_iter_init_append(nint message, byte* place);

    [DllImport("libdbus-1.so.3")]
    private static extern int dbus_message_iter_append_basic(byte* place, int type, void* value);

    [DllImport("libdbus-1.so.3")]
    private static extern int dbus_connection_send(nint line, nint message, nint serial);

    [DllImport("libdbus-1.so.3")]
    private static extern void dbus_connection_flush(nint line);

    [DllImport("libdbus-1.so.3")]
    private static extern void dbus_message_unref(nint message);

    [DllImport("libdbus-1.so.3")]
    private static extern void dbus_connection_close(nint line);

    [DllImport("libdbus-1.so.3")]
    private static extern void dbus_connection_unref(nint line);
}
