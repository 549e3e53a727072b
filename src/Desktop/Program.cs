Console.WriteLine("Frameward: there is no window yet.");
