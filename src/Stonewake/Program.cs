Console.WriteLine("Stonewake");
