Console.WriteLine("Vantorra");
